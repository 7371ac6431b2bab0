#pragma once

#include "Levels/SceneKit/Tutorial.h"
#include "Levels/SceneKit/WipeByHand.h"

// The Long Shelf, her first scene of hidden things. First she wipes it with the mop. The search begins when enough is
// gone.
class CLevel_3_Hog : public Tutored<CBaseLevel>
{
public:
    CLevel_3_Hog();

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    void FindMop();

    WipeByHand Mop;
};
