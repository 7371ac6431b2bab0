#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// The list of achievements, opened from the pause menu and the extras.
// Until it joins the game its pointer stays null, and everybody does without it.
class CAchievement : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
    virtual int GetCount() const { return 22; }
};

inline CAchievement* g_pAchievement = nullptr;
