#pragma once

#include "Levels/SceneKit/Tutorial.h"

// The returns box on the Landing, her first close-up. It shows her how one is closed.
class CRegion_1_3 : public Tutored<CBaseRegion>
{
public:
    CRegion_1_3();

    int OnActionEvent(Str name, int type) override;
};
