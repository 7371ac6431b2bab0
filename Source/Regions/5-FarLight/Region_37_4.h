#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TracedFigure.h"

// The scallop on the post of the scales: a hermit crab goes through its eight rooms, and its trail must run through each
// of the thirteen doors once. To the class they are points and lines, to be traced in one stroke.
class CRegion_37_4 : public CRegionPuzzle
{
public:
    CRegion_37_4();

protected:
    void Start() override { Scallop.Start(*this); }
    void Skip() override { Scallop.ShowSolved(); } // the script goes on from there
    bool IsSolved() const override { return Scallop.IsSolved(); }
    bool Move(float dt) override { return Scallop.Move(dt); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    TracedFigure Scallop;
};
