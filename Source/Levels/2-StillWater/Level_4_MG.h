#pragma once

#include "Levels/2-StillWater/TollWorks.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The toll machine of Quay Street: a click on a hub turns its arm, and the arm hands the penny on. It is solved when
// the penny has come from the funnel to the slot. Two arms end over a pipe, which sends it back to the beginning; a
// third place takes it only the right way up, and every arm stands it on its head. The needle above the board sinks
// with every turn: at rest it has lost its patience, and there is no merit any more.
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
    void EndTurn();
    void SendDownTheTube();
    void GoOnInTheTube(); // to its next bend

    TollWorks Works;
    std::array<SKnob, TollWorks::KnobCount> Knobs;
    CFlyingPiece Coin;
    SPiece Needle;
    std::vector<kvtmath::Vec3> Tube; // the bends that the penny has yet to pass, and the funnel
    float PennyAngle = 0;            // radians; upside down is half a turn
    float PennyLands = 0;            // the angle at which its flight ends
    float NeedleAngle = 0;           // radians, clockwise
    bool SaidManyTurns = false;      // the needle has come to the yawn
    Timer Turning;                   // half a turn
    int ActiveKnob = 0;              // while it turns
    kvtmath::Vec3 TurnStart;         // of the coin
};
