#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Says that there is no sound device.
// Until it joins the game it does nothing.
class CNoSoundMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CNoSoundMenu* g_pNoSoundMenu = nullptr;
