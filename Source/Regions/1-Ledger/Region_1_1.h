#pragma once

#include "Levels/SceneKit/Tutorial.h"

// The boat on the Landing. It shows her how an item is taken from the panel and used.
class CRegion_1_1 : public Tutored<CBaseRegion>
{
public:
    CRegion_1_1();

    int OnActionEvent(Str name, int type) override;
};
