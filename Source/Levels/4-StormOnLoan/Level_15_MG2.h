#pragma once

#include "Levels/4-StormOnLoan/LongCutParts.h"
#include "Levels/BaseLevel.h"

// The crossing: a click on the left or right half of the screen takes the Maybe one lane to that side. It is won when
// she has kept clear of the flotsam for a minute; a crash takes her back to the start.
class CLevel_15_MG2 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    int UpdateAnimations(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

    const LongCut::Race& GetRace() const { return Race; }

private:
    void BuildRace();
    void ResetRace(); // behind the fade of a crash
    void Skip();
    void ReturnToStart();

    void StepRace(float dt, Cursor cursor);
    void Row(float dt, const Pointer& pointer);
    void UpdateHelp(float dt);
    void FixedStep();

    void RenderChannel(SBackObject& sky);
    void RenderBoat() const;

    LongCut::Race Race;
    float Unstepped = 0; // seconds that no fixed step has used yet
    float HelpTimer = 0; // seconds until somebody speaks
    kvtmath::Vec3 Sway;  // the boat's picture follows its last move by so much

    LongCut::CChannelView Channel;
    std::array<LongCut::SSplash, 4> Splashes; // the small ones, left and right, then the large ones
    std::array<LongCut::Veslo, 2> Oars;
    SPiece Hull;
    LongCut::SStartButton StartButton;
    LongCut::STimerBoard TimerBoard;
    LongCut::SCrashFade CrashFade;
};
