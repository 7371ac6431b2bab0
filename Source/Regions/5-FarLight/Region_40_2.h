#pragma once

#include "Regions/RegionDial.h"

// The burner of the Far Light, from above. Its ring and its centre are turned until each pipe that crosses the ring
// joins two signs that are alike.
class CRegion_40_2 : public CRegionDial
{
public:
    CRegion_40_2() : CRegionDial(Burner) {}

protected:
    void Released(int part) override;

private:
    bool AllPipesMeet() const;

    static const Rule Burner;
};
