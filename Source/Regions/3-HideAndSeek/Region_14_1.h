#pragma once

#include "Regions/RegionButtons.h"

// The bell board of the Customs House: five pushes that stay down until they are pressed again. It is solved when all
// have been pressed in the order in which tea is made. To any other the kitchen tells what becomes of such tea.
class CRegion_14_1 : public CRegionButtons
{
public:
    CRegion_14_1();
};
