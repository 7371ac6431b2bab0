#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TracedFigure.h"

// The scallop on the post of the scales: eight points and thirteen lines, to be traced in one stroke. The sea has worn
// three of the lines away, but both halves of the shell are alike.
class CRegion_37_4 : public CRegionPuzzle
{
public:
    CRegion_37_4();

protected:
    void Start() override { Scallop.Start(*this); }
    void Skip() override { Scallop.ShowSolved(); } // the script goes on from there
    bool IsSolved() const override { return Scallop.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override { Scallop.Step(dt, pointer); }
    void DrawPieces(const Anchor& anchor) override;

private:
    TracedFigure Scallop;
};
