#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Asks whether the player really wants to leave the program.
// Until it joins the game it does nothing.
class CExitMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CExitMenu* g_pExitMenu = nullptr;
