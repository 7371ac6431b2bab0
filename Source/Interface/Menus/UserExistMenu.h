#pragma once

#include "GameState.h"
#include "Interface/WindowKit/MenuWindow.h"

// Tells that the name just typed belongs to another player. CGame opens it; it leads to the player list, where that
// one can be chosen.
class CUserExistMenu : public CMenuWindow
{
public:
    CUserExistMenu() : CMenuWindow(EKind::Screen, MenuWay::FromRight)
    {
        Tween.opens = nullptr;
        AddCommand(L"UserEBCOk", [this] { OnEscape(); });
    }

    void Open() { Show(); }

private:
    void OnEscape() override { CloseToState(GameState::Players); }
};

inline CUserExistMenu* g_pUserExistMenu = nullptr;
