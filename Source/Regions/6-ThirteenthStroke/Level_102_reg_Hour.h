#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TurnByHand.h"

#include <array>

// The spare hour on the birthday table. The glass lies on its side, and runs once it stands on its foot: she turns it
// by hand, or a click stands it up.
class CLevel_102_reg_Hour : public CRegionPuzzle
{
public:
    CLevel_102_reg_Hour();

protected:
    void Start() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void LetGo();
    void SettleAt(float angle);
    void SetAngle(float angle); // it touches the table, however it is held

    SPiece Back, Upright;        // the sand lies in the upper half
    std::array<SPiece, 2> Lying; // or along one side of it: the cork is on the left, on the right
    SOverlayPiece Front;
    kvtmath::Vec3 Standing; // where its middle is then
    float Angle = 0;        // radians, counter-clockwise; 0: the cork is at the top
    float Turned = 0;       // radians, since she took it
    TurnByHand Hand;
    Timer Settling;
    float From = 0, To = 0; // radians
};
