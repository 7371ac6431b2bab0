#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TurnByHand.h"

#include <array>

// The honey door: a bee is painted across a disc and two rings, which spring round when the key is turned. They are
// dragged round their middle, and it is solved when she lets go with all three nearly at home.
class CRegion_34_2 : public CRegionPuzzle
{
public:
    CRegion_34_2();

protected:
    void Start() override;
    void Reset() override;
    void Skip() override { TurnHome(); }
    bool Move(float dt) override;
    bool IsSolved() const override;
    void OnWin() override { TurnHome(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SDisc : SOverlayPiece
    {
        float Angle = 0; // radians, counter-clockwise, between -pi and pi; 0 is home
    };

    bool IsWhole() const; // the bee, whichever way up
    void Scramble();
    void TurnHome();
    void ShowAngles(float part) const; // each disc at this part of its angle

    std::array<SDisc, 3> Discs;
    TurnByHand Hand;
    bool Locked = true;
    Timer Springing, Homing; // away from home, and back
};
