#pragma once

#include "Levels/SceneKit/Tutorial.h"

// The Lending Hall. When she comes back from the Returns Room, it shows her the map.
class CLevel_2 : public Tutored<CBaseLevel>
{
public:
    CLevel_2();

    int OnActionEvent(Str name, int type) override;
};
