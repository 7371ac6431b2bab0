#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/2-StillWater/TollWorks.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Core/Find.h"

#include <array>

// The toll machine of Quay Street: a click on a hub turns its arm, and the arm hands the penny on. It is solved when
// the penny has come from the funnel to the slot. The needle above the board tells how near it is.
class CLevel_4_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SKnob : SOverlayPiece
    {
        float StartAngle = 0; // radians: where it rests, or where its turn began
    };
    struct SCoin : SPiece
    {
        SPiece FinalModel; // marks where a skip takes it
        kvtmath::Vec3 TurnStart;
    };

    void Start();
    void Skip();
    void ResetBoard();
    void BuildBoard();

    void HandleKnobInput(float dt, const Pointer& pointer);
    void BeginTurn(int knob);
    void TurnStep(float dt);
    void FlightStep(float dt);
    void CheckWin();
    void MoveNeedle(float dt);

    void RenderPieces() const;

    TollWorks Works;
    std::array<SKnob, TollWorks::KnobCount> Knobs;
    SCoin Coin;
    SPiece Needle;
    float NeedleAngle = 0;      // radians, clockwise
    int ActiveKnob = kvt::None; // while it turns
    Flight Turning, Flying;     // the knob's half turn; the coin's way after a skip
    bool Over = false;          // won or skipped: no input until the next start
};
