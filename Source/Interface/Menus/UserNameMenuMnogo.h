#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Says that there are as many players as can be.
// Until it joins the game it does nothing.
class CUserNameMenuMnogo : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CUserNameMenuMnogo* g_pUserNameMenuMnogo = nullptr;
