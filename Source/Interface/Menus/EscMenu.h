#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// The pause menu. The story stands still behind it.
// Until it joins the game it does nothing.
class CEscMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
    virtual void ResetClosed() {}
};

inline CEscMenu* g_pEscMenu = nullptr;
