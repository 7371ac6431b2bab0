#pragma once

#include "Levels/2-StillWater/TollWorks.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The toll machine of Quay Street: a click on a hub turns its arm, and the arm hands the penny on. It is solved when
// the penny has come from the funnel to the slot. The needle above the board counts the turns: where the dial yawns
// there is no merit any more.
class CLevel_4_MG : public CLevelPuzzle
{
public:
    CLevel_4_MG();

private:
    struct SKnob : SOverlayPiece
    {
        float StartAngle = 0; // radians: where it rests, or where its turn began
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Works.IsSolved(); }
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    void TurnKnob(float dt);

    TollWorks Works;
    std::array<SKnob, TollWorks::KnobCount> Knobs;
    CFlyingPiece Coin;
    SPiece Needle;
    float NeedleAngle = 0;   // radians, clockwise
    Timer Turning;           // half a turn
    int ActiveKnob = 0;      // while it turns
    kvtmath::Vec3 TurnStart; // of the coin
};
