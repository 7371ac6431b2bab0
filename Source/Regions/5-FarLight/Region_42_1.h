#pragma once

#include "Regions/RegionTurnPieces.h"

// The clockwork of the Far Light: three key discs, of which two must first be brought. It is solved when the wave that
// is cut into them is whole.
class CRegion_42_1 : public CRegionTurnPieces
{
public:
    CRegion_42_1();

protected:
    void Start() override;
    bool Move(float dt) override;

private:
    static const Rule& GetClockwork();
};
