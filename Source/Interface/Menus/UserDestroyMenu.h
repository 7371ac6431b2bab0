#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Says that a player's file is damaged.
// Until it joins the game it does nothing.
class CUserDestroyMenu : public CBaseWindowAnimation
{
};

inline CUserDestroyMenu* g_pUserDestroyMenu = nullptr;
