#pragma once

#include "Regions/RegionButtons.h"

// The barometer wall: 46 oak blocks round a hatch, a column for each weather and a row for each strength. It is solved
// when the four that the weathercock's flags name are pushed in.
class CRegion_27_2 : public CRegionButtons
{
public:
    CRegion_27_2();

protected:
    void DrawPieces(const Anchor& anchor) override;
};
