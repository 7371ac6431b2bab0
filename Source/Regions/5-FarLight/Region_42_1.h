#pragma once

#include "Regions/5-FarLight/LightPath.h"
#include "Regions/RegionTurnPieces.h"

#include <array>

// The clockwork of the Far Light: three key discs, of which two must first be brought. Each holds a splinter of the old
// lens, and it is solved when they hand a candle's light round to the brass moth that drives the wheels.
class CRegion_42_1 : public CRegionTurnPieces
{
public:
    CRegion_42_1();

protected:
    void Start() override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    static const Rule& GetClockwork();
    LightPath FollowLight() const;
    void DrawRay(const kvtmath::Vec3& from, const kvtmath::Vec3& to) const;

    LightPath Light;
    int Lit = kvt::None; // the thing on which it has come to rest
    SPiece Ray, Gleam;
    std::array<SPiece, 3> Wheels;
    float Wound = 0; // seconds that the wheels have turned
};
