#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TurnByHand.h"
#include "Regions/4-StormOnLoan/CatchWheels.h"

#include <array>

// The honey door: a bee is painted across a disc and two rings, which spring round when the key is turned. She drags
// the disc round its middle, and its works take the rings along. It is solved when she lets go with all three nearly at
// home.
class CRegion_34_2 : public CRegionPuzzle
{
public:
    CRegion_34_2();

protected:
    void Start() override;
    void Reset() override;
    void Skip() override { TurnHome(); }
    bool Move(float dt) override;
    bool IsSolved() const override { return !Hand.Holds() && Wheels.AreHome(); }
    void OnWin() override { TurnHome(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void Scramble();
    void TurnHome();
    void ShowAngles(float part) const; // each at this part of its angle

    std::array<SOverlayPiece, CatchWheels::Count> Discs; // from the middle outwards
    CatchWheels Wheels;
    TurnByHand Hand;
    bool Locked = true;
    Timer Springing, Homing; // away from home, and back
};
