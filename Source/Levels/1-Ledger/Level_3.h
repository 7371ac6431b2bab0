#pragma once

#include "Levels/SceneKit/Tutorial.h"

// The Returns Room. It shows her the diary, the way to the Long Shelf and, when nothing is left, the way back; in the
// bonus chapter, how an item is opened.
class CLevel_3 : public Tutored<CBaseLevel>
{
public:
    CLevel_3();

    int OnActionEvent(Str name, int type) override;

private:
    void InitTutorial() override;
    void UpdateTutorial(float dt) override;
    void EndComeBack();
};
