#pragma once

#include "GameState.h"
#include "Interface/WindowKit/MenuWindow.h"

// Tells that there is no room for another player. CGame opens it; it leads to the player list, where one can be
// deleted.
class CUserNameMenuMnogo : public CMenuWindow
{
public:
    CUserNameMenuMnogo() : CMenuWindow(EKind::Screen, MenuWay::InPlace)
    {
        AddCommand(L"UserNameMenuMnogoBCOk", [this] { OnEscape(); });
    }

    void Open() { Show(); }

private:
    void OnEscape() override { CloseToState(GameState::Players); }
};

inline CUserNameMenuMnogo* g_pUserNameMenuMnogo = nullptr;
