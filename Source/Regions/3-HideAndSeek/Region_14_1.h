#pragma once

#include "Regions/RegionButtons.h"

// The bell board of the Customs House: five buttons that stay down until they are pressed again. Their wires are mixed
// up, so each rings the bell of another, as its pressed look shows. It is solved when the bells have rung in the order
// in which tea is made. To any other the kitchen tells what becomes of such tea.
class CRegion_14_1 : public CRegionButtons
{
public:
    CRegion_14_1();
};
