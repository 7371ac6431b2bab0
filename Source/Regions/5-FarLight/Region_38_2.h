#pragma once

#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/5-FarLight/TokenSlot.h"

// The whereabouts board: the ferry, the moon, the keeper and a whale slide in slots that cross, and stand in each
// other's way. It is solved when each rests where it belongs.
class CRegion_38_2 : public CRegionPuzzle
{
public:
    CRegion_38_2();

protected:
    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SPathToken : CFlyingPiece
    {
        TokenSlot Slot;
        int Goal;
        SPiece Light; // shines while it rests there
        Timer Nudge = {};
        kvtmath::Vec3 Pushed = {}; // so far, in the middle of its nudge
    };

    bool IsHome(const SPathToken& token) const;
    void Grab(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void Bump(const kvtmath::Vec3& wanted);
    void Answer(); // a remark on what is nearly right, or odd

    std::vector<SPathToken> Tokens; // without those whose model, mesh or points are missing
    SPathToken* Held = nullptr;
    SPathToken* Bumped = nullptr; // by the held one, and still in its way
    Carry Hand;
};
