#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Whether the player wants to be shown how the game is played.
// Until it joins the game it does nothing.
class CSelectHintMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CSelectHintMenu* g_pSelectHintMenu = nullptr;
