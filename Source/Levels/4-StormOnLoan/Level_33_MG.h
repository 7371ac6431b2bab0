#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/4-StormOnLoan/OldHundred.h"
#include "Levels/4-StormOnLoan/TreeClimb.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Core/Find.h"

#include <deque>

// Old Hundred: the weatherman's picker is dragged up the tree, one mitten or boot at a time, and the view follows. It
// is solved at the top, where the sickle then cuts the sleepwort.
class CLevel_33_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SView // what is shown; the rules are ahead of it while something moves
    {
        TreeClimb::Pose Pose;
        float Height = 0;
    };
    struct SMotion
    {
        SView To;
        float Rate; // in a second
        bool Red = false;
        int BreakingZone = kvt::None;
    };

    void Start();
    void Skip();
    void Reset();
    void LoadClimber();
    void ResetClimber();

    void UpdateHover(float dt, const Pointer& pointer);
    void UpdateDrag(float dt, const Pointer& pointer);
    int FindZoneUnderLimb(bool finger) const;
    void DropLimb(bool finger);
    void Hold();
    void Refuse(TreeClimb::EFault fault);
    void ReturnLimb();
    void UpdateMotion(float dt);
    void Settle();

    SView GetRestingView() const { return {Climb.GetPose(), Climb.GetHeight()}; }
    kvtmath::Vec3 GetLift() const { return {0, 0, View.Height}; }
    void PlaceTree() const;
    void PlaceClimber() const;
    void RenderClimber() const;

    TreeClimb Climb, Unclimbed;
    SView View, MotionStart;
    std::deque<SMotion> Motions; // the first one runs
    Flight Moving;
    Carry Hand{{.Threshold = 4, .Shift = {-30, 0, 30}}};
    int SelectedLimb = kvt::None;
    float TappedFor = 0; // seconds: a finger has chosen the limb, which pulses until the second tap
    bool Over = false;   // won or skipped

    std::array<SOverlayPiece, TreeClimb::LimbCount> Limbs;
    std::array<SPiece, std::size(TreeClimb::Links)> Links;
    COldHundred Tree;
};
