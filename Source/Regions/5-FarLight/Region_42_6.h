#pragma once

#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The shade of the Far Light, a mirror of shell in six ribs. Four lie about, one has stayed in its place, and the first
// is an item that fades in when it is brought. Each swings about the clasp and fits into every gap. The lines that the
// shell has grown tell its place, so a wrong rib stays where she lays it: only the whole is right or wrong. Two more
// are of another shell, and remain on the felt.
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
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;

private:
    static constexpr int RibCount = 6, StrayCount = 2;

    struct SRib : CFlyingPiece
    {
        enum
        {
            Loose,
            Stray,
            Joined,
            Missing
        } State = Loose;
        const SRib* Gap = nullptr; // the rib in whose place it lies; null: on the felt

        bool CanBeTaken() const { return State == Loose || State == Stray; }
        kvtmath::Vec3 OnFelt;
        float Lift = 0; // 0 to 1
    };

    void Take(SRib& rib, const Pointer& pointer);
    void MoveHeld(const Pointer& pointer);
    void LetGo(SRib& rib);
    void LayIntoGap(SRib& rib, const SRib& gap);
    const SRib* GapBelow(const SRib& rib) const;
    static void SendHome(SRib& rib); // to its gap, or onto the felt
    static void PointAtClasp(const SRib& rib);
    bool IsLifted(const SRib& rib) const { return &rib == Held || rib.IsFlying(); }
    void Draw(const SRib& rib) const;

    std::array<SRib, RibCount + StrayCount> Ribs;
    std::vector<SRib*> Layers;                     // the last lies on top
    kvtgame::CTriangleObject3D* Feather = nullptr; // in the gap of the missing rib
    kvtgame::CStaticObject3D* Mask = nullptr;
    Carry Hand;
    SRib* Held = nullptr;
    Timer FadeIn; // of the missing rib
};
