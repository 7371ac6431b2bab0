#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/SymbolRings.h"

// The three Keepers: round portraits, which a click turns by a sixth of a circle, and the right button back. It is
// solved when all three see the clock, each in a way of their own.
class CRegion_3_3 : public CRegionPuzzle
{
public:
    CRegion_3_3();

protected:
    void Start() override;
    void Reset() override { Frames.ShowStart(); }
    void Skip() override { Frames.ShowTarget(); }
    bool Move(float dt) override;
    bool IsSolved() const override { return Frames.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    SymbolRings Frames;
    FreeTries Tries;
};
