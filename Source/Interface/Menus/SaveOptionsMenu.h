#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Asks whether a new display mode is to stay.
// Until it joins the game it does nothing.
class CSaveOptionsMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CSaveOptionsMenu* g_pSaveOptionsMenu = nullptr;
