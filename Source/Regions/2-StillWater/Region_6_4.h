#pragma once

#include "Regions/RegionTurnPieces.h"

// The flume in the Mill Loft: five by five hollow logs, of which three must first be brought. It is solved when they
// lead the water from the butt to the wheel.
class CRegion_6_4 : public CRegionTurnPieces
{
public:
    CRegion_6_4();

protected:
    void Event(Str name) override;

private:
    static const Rule& GetFlume();
};
