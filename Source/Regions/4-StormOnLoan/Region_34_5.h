#pragma once

#include "Regions/RegionButtons.h"

// The weather cupboard: nine enamel buttons. It opens when the five things that Squall is afraid of are pressed.
class CRegion_34_5 : public CRegionButtons
{
public:
    CRegion_34_5();
};
