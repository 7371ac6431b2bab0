#pragma once

#include "Regions/RegionFigure.h"

// The birthday cake: one flame runs along the sugar threads and lights ten candles.
class CLevel_102_reg_Svechi : public CRegionFigure
{
public:
    CLevel_102_reg_Svechi();
};
