#pragma once

#include "Interface/WindowKit/MenuWindow.h"

// Asks whether the player really wants to leave the program. The main menu opens it; while it is visible CGame gives it
// every frame and draws it over everything.
class CExitMenu : public CMenuWindow
{
public:
    CExitMenu();

    void Open();

private:
    void OnEscape() override { Close(); }
    void OnClosed() override;
};

inline CExitMenu* g_pExitMenu = nullptr;
