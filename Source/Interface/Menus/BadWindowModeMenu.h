#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Says that the game cannot be shown in a window.
// Until it joins the game it does nothing.
class CBadWindowModeMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CBadWindowModeMenu* g_pBadWindowModeMenu = nullptr;
