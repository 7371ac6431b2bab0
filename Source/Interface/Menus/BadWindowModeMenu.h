#pragma once

#include "Interface/WindowKit/OkWindow.h"

// Says that the game cannot be shown in a window. The options open it; while it is visible CGame gives it every frame
// and draws it over everything.
class CBadWindowModeMenu : public COkWindow
{
public:
    CBadWindowModeMenu() : COkWindow(MenuWay::FromRight) {}

    void Open() { Show(); }
};

inline CBadWindowModeMenu* g_pBadWindowModeMenu = nullptr; // null: the data has no form for it
