#pragma once

#include "Interface/WindowKit/OkWindow.h"

// Says that there is no sound device. The main menu opens it when it is first shown, and steps and draws it.
class CNoSoundMenu : public COkWindow
{
public:
    void Open() { Show(); }
};

inline CNoSoundMenu* g_pNoSoundMenu = nullptr;
