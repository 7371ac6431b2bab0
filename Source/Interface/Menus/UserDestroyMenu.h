#pragma once

#include "Interface/WindowKit/OkWindow.h"

// Tells that a player's file cannot be read, and whether it has been set aside or kept. The main menu opens it once for
// each such file, and gives it the frames while it is visible.
class CUserDestroyMenu : public COkWindow
{
public:
    CUserDestroyMenu() : COkWindow(MenuWay::FromRight) {}

    void Open(const std::wstring& fileName); // "anna.dat"
};

inline CUserDestroyMenu* g_pUserDestroyMenu = nullptr;
