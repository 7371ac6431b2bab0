#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// A new player's name.
// Until it joins the game it does nothing.
class CUserNameMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CUserNameMenu* g_pUserNameMenu = nullptr;
