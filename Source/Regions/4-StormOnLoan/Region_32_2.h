#pragma once

#include "Regions/RegionFigure.h"

// The skylight: the ten stars of the Eye of the Storm are to be found among others as bright, and joined. Each rings
// its own note.
class CRegion_32_2 : public CRegionFigure
{
public:
    CRegion_32_2();
};
