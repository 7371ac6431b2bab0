#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The chart table: three round pieces of the chart, which a click turns by a third of a circle. It is solved when all
// three lie as they were drawn.
class CRegion_9_1 : public CRegionPuzzle
{
public:
    CRegion_9_1();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SDisc : SOverlayPiece
    {
        StepTurn Turn;
    };

    void ResetDiscs();
    void UpdateDiscs(float dt, const Pointer& pointer);
    void UpdateTurn(float dt);
    void EndTurn();
    bool AllStandAt(int step) const;
    void Win();

    std::array<SDisc, 3> Discs;
    SDisc* TurningDisc = nullptr;
    Flight Turning;
    bool Won = false;
};
