#pragma once

#include "Levels/SceneKit/Tutorial.h"

// The window seat in the Returns Room. In the bonus chapter it shows her how the hourglass is opened.
class CRegion_3_5 : public Tutored<CBaseRegion>
{
public:
    CRegion_3_5();
};
