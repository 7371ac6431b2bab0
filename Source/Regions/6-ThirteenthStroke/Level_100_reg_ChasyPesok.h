#pragma once

#include "Levels/SceneKit/Tutorial.h"

// The hourglass in her hand. It shows her that one item can be used on another.
class CLevel_100_reg_ChasyPesok : public Tutored<CBaseRegion>
{
public:
    CLevel_100_reg_ChasyPesok();

    int OnActionEvent(Str name, int type) override;
};
