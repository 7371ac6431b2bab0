#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// The list of players.
// Until it joins the game it does nothing.
class CUserMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CUserMenu* g_pUserMenu = nullptr;
