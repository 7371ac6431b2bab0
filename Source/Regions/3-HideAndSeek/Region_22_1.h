#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/SymbolRings.h"

#include <optional>

// The lock of the boat's locker: three wheels of six signs, which a click turns on by one sign, and the right button
// back. One sees three signs of each. It opens when the boat's three flags lie on the line from arrow to arrow, which
// slants.
class CRegion_22_1 : public CRegionPuzzle
{
public:
    CRegion_22_1();

protected:
    void Start() override;
    void Reset() override; // gives no tries back
    bool Move(float dt) override;
    bool IsSolved() const override { return Wheels.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void Turn(int wheel, int way);
    void AnswerNearMiss();

    SymbolRings Wheels;
    std::optional<SymbolRings::Places> Left; // as she has left them, to look at the flags outside
    std::array<float, SymbolRings::Count> Glows{};
    float RestFor = 0; // seconds since a wheel stopped, up to when a near miss is answered
    FreeTries Tries;
};
