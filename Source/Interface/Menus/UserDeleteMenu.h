#pragma once

#include "Interface/WindowKit/MenuWindow.h"

// Asks whether a player and all her games are really to be deleted. The player list names her, CGame opens it; either
// answer leads back to the list.
class CUserDeleteMenu : public CMenuWindow
{
public:
    CUserDeleteMenu();

    void SetPlayer(const std::wstring& name);
    void Open() { Show(); }

private:
    void OnEscape() override { BackToList(); }
    void BackToList();

    std::wstring PlayerName;
};

inline CUserDeleteMenu* g_pUserDeleteMenu = nullptr;
