#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Asks whether a player is to be deleted.
// Until it joins the game it does nothing.
class CUserDeleteMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CUserDeleteMenu* g_pUserDeleteMenu = nullptr;
