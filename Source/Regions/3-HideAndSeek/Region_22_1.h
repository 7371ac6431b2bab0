#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/SymbolRings.h"

// The lock of the boat's locker: three wheels of six signs, which a click turns on by one sign, and the right button
// back. It opens when they show the boat's three flags.
class CRegion_22_1 : public CRegionPuzzle
{
public:
    CRegion_22_1();

protected:
    void Start() override;
    void Reset() override { Wheels.ShowStart(); } // gives no tries back
    bool Move(float dt) override;
    bool IsSolved() const override { return Wheels.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void Turn(int wheel, int way);

    SymbolRings Wheels;
    std::array<float, SymbolRings::Count> Glows{};
    FreeTries Tries;
};
