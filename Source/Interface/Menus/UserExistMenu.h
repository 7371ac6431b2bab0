#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Says that a player of this name exists.
// Until it joins the game it does nothing.
class CUserExistMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CUserExistMenu* g_pUserExistMenu = nullptr;
