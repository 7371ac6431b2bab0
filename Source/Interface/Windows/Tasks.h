#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// The list of tasks, opened from the pause menu and the panel.
// Until it joins the game its pointer stays null, and everybody does without it.
class CTasks : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CTasks* g_pTasks = nullptr;
