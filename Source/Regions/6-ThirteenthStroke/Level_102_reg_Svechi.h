#pragma once

#include "Regions/RegionFigure.h"

// The birthday cake: one flame runs along the sugar threads and lights ten candles. Twice they are blown out too early,
// and the cake ices itself anew, with threads that the flame can take one way only.
class CLevel_102_reg_Svechi : public CRegionFigure
{
public:
    CLevel_102_reg_Svechi();

protected:
    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;
    float GetBrightness() const override;

private:
    void BlowOut();
    float Part(float from, float to) const;
    void RenderIcing(size_t number, float alpha) const;

    std::array<SPiece, 2> Icings; // over that which the cake was baked with
    Timer Icing;                  // the flames burn, are blown out, and the next icing comes
};
