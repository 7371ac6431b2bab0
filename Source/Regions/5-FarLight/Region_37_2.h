#pragma once

#include "Regions/5-FarLight/RegionPan.h"

// The pan of the white stones.
class CRegion_37_2 : public CRegionPan
{
public:
    CRegion_37_2();
};
