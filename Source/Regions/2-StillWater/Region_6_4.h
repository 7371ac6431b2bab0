#pragma once

#include "Levels/SceneKit/Pieces.h"
#include "Regions/2-StillWater/FlumeWater.h"
#include "Regions/RegionTurnPieces.h"

// The flume in the Mill Loft: five by five hollow logs, of which three must first be brought. It is solved when they
// lead the water from the butt to the wheel. Until then it spills wherever they let it. Three of them look like stumps
// in the way: only the moss at their mouths, and the water itself, tell how they lead it.
class CRegion_6_4 : public CRegionTurnPieces
{
public:
    CRegion_6_4();

protected:
    void Start() override;
    void Event(Str name) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    static const Rule& GetFlume();
    void TellWhereItRuns(); // on a sleeper, or through a stump
    void DrawWater() const;

    FlumeWater Water;
    SPiece Inlet, Straight, Elbow, Spill, Outlet;
    float Filled = 0;  // reaches
    float Ripples = 0; // seconds
    bool Runs = false;
};
