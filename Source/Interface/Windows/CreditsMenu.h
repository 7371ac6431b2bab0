#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Who made the game.
// Until it joins the game its pointer stays null, and everybody does without it.
class CCreditsMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CCreditsMenu* g_pCreditsMenu = nullptr;
