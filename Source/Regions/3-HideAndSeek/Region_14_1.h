#pragma once

#include "Levels/SceneKit/Puzzle.h"
#include "Regions/RegionPuzzle.h"

#include <array>

// The bell board of the Customs House: five pushes that stay down until they are pressed again. It is solved when those
// that are down have been pressed in the order in which tea is made.
class CRegion_14_1 : public CRegionPuzzle
{
public:
    CRegion_14_1();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void Press(int button);

    std::array<SOverlayPiece, 5> Buttons; // as they look while they are up
    CodeEntry Pressed;
    bool Won = false;
};
