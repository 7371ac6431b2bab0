#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/4-StormOnLoan/OldHundred.h"
#include "Levels/4-StormOnLoan/TreeClimb.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/PuzzleFrame.h"

// Old Hundred: the weatherman's picker is dragged up the tree, one mitten or boot at a time, and the view follows. It
// is solved at the top, where the sickle then cuts the sleepwort.
class CLevel_33_MG : public CLevelPuzzle
{
public:
    CLevel_33_MG();

private:
    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Climb.IsAtTop(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    void LoadClimber();
    void ResetClimber();

    void Reach(float dt, const Pointer& pointer);
    void UpdateDrag(float dt, const Pointer& pointer);
    int FindZoneUnderLimb(bool finger) const;
    void DropLimb(int zone);
    void MoveLimbs(float rate);
    void MoveView();

    kvtmath::Vec3 GetLift() const { return {0, 0, Height}; }
    void PlaceTree() const;
    void PlaceClimber() const;
    void RenderClimber() const;

    TreeClimb Climb, Unclimbed;
    TreeClimb::Pose Shown, MovedFrom; // places on the tree, on the way to those of the rules
    Timer Moving;
    float Height = 0, RisenFrom = 0; // of the view
    Timer Rising;
    int BreakingZone = kvt::None;
    Carry Hand{{.Threshold = 4, .Shift = {-30, 0, 30}}};
    int SelectedLimb = kvt::None;
    bool IsRefused = false; // it would not hold where she has it now
    float TappedFor = 0;    // seconds: a finger has chosen the limb, which pulses until the second tap

    std::array<SOverlayPiece, TreeClimb::LimbCount> Limbs;
    std::array<SPiece, std::size(TreeClimb::Links)> Links;
    COldHundred Tree;
};
