#pragma once

#include "Levels/SceneKit/Tutorial.h"

// The Landing, where the story begins. It asks whether she wants the tutorial, and then leads her from the returns box
// to the door.
class CLevel_1 : public Tutored<CBaseLevel>
{
public:
    CLevel_1();

    int OnActionEvent(Str name, int type) override;

private:
    void InitTutorial() override;
    void UpdateTutorial(float dt) override;
    void CloseChoice();

    float SelectMenuTimer = 0; // seconds
    bool SelectMenuPending = true;
};
