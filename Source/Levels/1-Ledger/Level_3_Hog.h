#pragma once

#include "Levels/SceneKit/Tutorial.h"

// The Long Shelf, her first scene of hidden things. It shows her how the mop is found, taken and used.
class CLevel_3_Hog : public Tutored<CBaseLevel>
{
public:
    CLevel_3_Hog();

    int OnActionEvent(Str name, int type) override;

private:
    void RefreshTutorialHints() override;
};
