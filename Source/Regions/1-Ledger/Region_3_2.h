#pragma once

#include "Levels/SceneKit/Tutorial.h"

// Mrs. Lantry's desk. In the bonus chapter it shows her how the hourglass is opened, once she has the sand for it.
class CRegion_3_2 : public Tutored<CBaseRegion>
{
public:
    CRegion_3_2();
};
