#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// A notice during the game.
// Until it joins the game it does nothing.
class CBeyondMenu : public CBaseWindowAnimation
{
};

inline CBeyondMenu* g_pBeyondMenu = nullptr;
