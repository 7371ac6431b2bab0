#pragma once

#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The shade of the Far Light, a mirror of shell in six ribs. Four lie about and are carried to their places, one has
// stayed in its own, and the first is an item that fades in when it is brought.
class CRegion_42_6 : public CRegionPuzzle
{
public:
    CRegion_42_6();

    int RenderOverlay() override;

protected:
    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;

private:
    static constexpr int RibCount = 6;

    struct SRib : CFlyingPiece
    {
        enum
        {
            Loose,
            Joined,
            Missing
        } State = Loose;
        float Lift = 0; // 0 to 1
    };

    void Take(SRib& rib, const Pointer& pointer);
    void MoveHeld(const Pointer& pointer);
    void LetGo(SRib& rib);
    bool IsLifted(const SRib& rib) const { return &rib == Held || rib.IsFlying(); }
    void Draw(const SRib& rib) const;

    std::array<SRib, RibCount> Ribs;
    std::vector<SRib*> Layers;                     // the last lies on top
    kvtgame::CTriangleObject3D* Feather = nullptr; // in the gap of the missing rib
    kvtgame::CStaticObject3D* Mask = nullptr;
    Carry Hand;
    SRib* Held = nullptr;
    Timer FadeIn; // of the missing rib
};
