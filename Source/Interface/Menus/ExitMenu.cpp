/*
 * Keeps the next state in g_WindowExitState, which starts as the present one and becomes Quit on
 * "yes", and passes it on when closed.
 */
#include "Interface/Menus/ExitMenu.h"

#include "GameState.h"

CExitMenu::CExitMenu() : CMenuWindow(EKind::Popup, MenuWay::FromAbove)
{
    Commands.Add(L"ExitBCYes", [this] { CloseToState(GameState::Quit); });
    Commands.Add(L"ExitBCNo", [this] { Close(); });
}

void CExitMenu::Open()
{
    g_WindowExitState = g_GameState; // without a choice everything stays as it is
    Show();
}

void CExitMenu::OnClosed()
{
    CMenuWindow::OnClosed();
    g_NextGameState = g_WindowExitState;
}
