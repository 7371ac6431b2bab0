#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/SymbolRings.h"

// The lock of the boat's locker: three wheels of six signs, which a click turns on by one sign. It opens when they show
// the boat's three flags.
class CRegion_22_1 : public CRegionPuzzle
{
public:
    CRegion_22_1();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void HandleWheelInput(float dt, const Pointer& pointer);
    void Win();

    SymbolRings Wheels;
    std::array<float, SymbolRings::Count> Glows{};
    FreeTries Tries;
    bool Won = false;
};
