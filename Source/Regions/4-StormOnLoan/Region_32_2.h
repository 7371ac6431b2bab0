#pragma once

#include "Regions/RegionFigure.h"

// The skylight: ten stars, the Eye of the Storm. Each rings its own note.
class CRegion_32_2 : public CRegionFigure
{
public:
    CRegion_32_2();
};
