#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// How much help the player wants.
// Until it joins the game it does nothing.
class CSelectDifficultyMenu : public CBaseWindowAnimation
{
};

inline CSelectDifficultyMenu* g_pSelectDifficultyMenu = nullptr;
