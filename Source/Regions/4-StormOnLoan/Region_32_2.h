#pragma once

#include "Regions/RegionFigure.h"

#include <vector>

// The skylight: the ten stars of the Eye of the Storm are to be found among others as bright, and joined. Each rings
// its own note. All of them answer the pointer alike, so it does not tell which belong to the Eye.
class CRegion_32_2 : public CRegionFigure
{
public:
    CRegion_32_2();

protected:
    void Start() override;
    void Step(float dt, const Pointer& pointer) override;

private:
    std::vector<const kvtgame::CTriangleObject3D*> Stars;
};
