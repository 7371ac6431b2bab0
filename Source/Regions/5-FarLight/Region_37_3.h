#pragma once

#include "Regions/5-FarLight/RegionPan.h"

// The pan of the black stones.
class CRegion_37_3 : public CRegionPan
{
public:
    CRegion_37_3();
};
