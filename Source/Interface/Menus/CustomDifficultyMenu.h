#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Help in single steps.
// Until it joins the game it does nothing.
class CCustomDifficultyMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CCustomDifficultyMenu* g_pCustomDifficultyMenu = nullptr;
