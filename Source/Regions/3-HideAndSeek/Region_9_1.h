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

private:
    struct SDisc : SOverlayPiece
    {
        StepTurn Turn;
        Timer Turning;
    };

    void Start() override;
    void Reset() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;
    bool IsActive() const override;

    std::array<SDisc, 3> Discs;
};
