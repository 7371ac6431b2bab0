#pragma once

#include "Regions/RegionDial.h"

// Barnaby's clock: its two hands are dragged to the top. A hand that is let go snaps to the nearest hour.
// A skip turns both home and leaves the win to the script.
class CRegion_38_4 : public CRegionDial
{
public:
    CRegion_38_4() : CRegionDial(Clock) {}

protected:
    void Start() override;
    void Grabbed() override;
    void Released(int hand) override;

private:
    void AnswerHour(long beforeTwelve); // a full hour that she has set

    static const Rule Clock;

    bool SeenBefore = false; // the hands are seen to run down only once
};
