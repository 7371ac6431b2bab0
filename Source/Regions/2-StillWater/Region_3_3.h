#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/SymbolRings.h"

// The three Keepers: round portraits, which a click turns by a sixth of a circle. It is solved when all three look at
// the clock.
class CRegion_3_3 : public CRegionPuzzle
{
public:
    CRegion_3_3();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void Touch(int frame, const Pointer& pointer);
    void Win();

    SymbolRings Frames;
    FreeTries Tries;
    bool Won = false;
};
