/*
 * Both buttons and Esc lead back to the player list; only the OK command deletes first, and it
 * takes the name that SetPlayer stored, which must therefore be set before the question is
 * answered.
 */
#include "Interface/Menus/UserDeleteMenu.h"

#include "GameState.h"
#include "Interface/Menus/UserActions.h"
#include "Interface/WindowKit/FormControls.h"

CUserDeleteMenu::CUserDeleteMenu() : CMenuWindow(EKind::Screen, MenuWay::FromRight)
{
    Commands.Add(L"UserDBCOk", [this] {
        DeletePlayer(PlayerName);
        BackToList();
    });
    Commands.Add(L"UserDBCCancel", [this] { BackToList(); });
}

void CUserDeleteMenu::SetPlayer(const std::wstring& name)
{
    PlayerName = name;
    SetLabel(*this, L"Name", name);
}

void CUserDeleteMenu::BackToList()
{
    CloseToState(GameState::Players);
}
