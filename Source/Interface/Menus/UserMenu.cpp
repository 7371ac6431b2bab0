/*
 * Each opening fills the list anew from BaseP, and the commands then work on whichever line is
 * selected at that moment. All ways out go through CloseToState, and the next state depends on
 * whether there is a current player and whether there is room for another. List stays null until
 * LoadProperty has found the widget, so the methods that use it allow for its absence.
 */
#include "Interface/Menus/UserMenu.h"

#include "GameState.h"
#include "Interface/Menus/UserActions.h"
#include "Interface/Menus/UserDeleteMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Players/BasePlayers.h"
#include "Tavo/Gui/GUIListBox.h"
#include "Tavo/Input/Key.h"

CUserMenu::CUserMenu() : CMenuWindow(EKind::Screen, MenuWay::FromRight)
{
    Commands.Add(L"UserBCOk", [this] { TakeSelected(); });
    Commands.Add(L"UserBCCancel", [this] { Leave(); });
    Commands.Add(L"UserBCCreate",
                 [this] { CloseToState(BaseP->IsFull() ? GameState::TooManyPlayers : GameState::NewNameCreate); });
    Commands.Add(L"UserBCDelete", [this] { AskToDelete(); });
    Commands.Add(L"UserLBDelete", [this] { AskToDelete(); });
}

int32_t CUserMenu::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CMenuWindow::LoadProperty(form, flags);
    List = GetChild<kvtgame::CGUIListBox>(L"ListName");
    return result;
}

void CUserMenu::Open()
{
    RefreshList();
    Show();
}

// From here on there is a current player, unless the list is empty.
void CUserMenu::RefreshList()
{
    std::vector<std::wstring> names;
    BaseP->GetPlayerNames(names);
    // This comes before the lines are built, so that the loop below already finds the new current
    // player and selects her line. It also must not depend on the widget, which is only checked
    // afterwards.
    if (TempPlayer.Name.empty() && !names.empty())
    {
        ChoosePlayer(names.front());
    }
    SetEnabled(*this, L"BDelete", !names.empty());
    if (!List)
    {
        return;
    }
    List->Clear();
    for (Str name : names)
    {
        const int line = List->AddLine(name);
        // Case does not count here: a current player "Anna" selects the line "anna".
        if (kvt::EqualNoCase(name, TempPlayer.Name))
        {
            List->SetSelIndex(line);
        }
    }
}

int CUserMenu::UpdateShown(float dt, Cursor cursor)
{
    const int result = CMenuWindow::UpdateShown(dt, cursor);
    if (!IsMoving() && KeyPressed(Key::Enter))
    {
        TakeSelected();
    }
    return result;
}

std::wstring CUserMenu::GetSelectedName() const
{
    return List ? List->GetLineStr(List->GetSelIndex()) : L"";
}

void CUserMenu::TakeSelected()
{
    const std::wstring name = GetSelectedName();
    // With nothing selected the window just closes. If ChoosePlayer refuses the name, it stays
    // open and the current player is unchanged.
    if (name.empty() || ChoosePlayer(name))
    {
        Leave();
    }
}

void CUserMenu::Leave()
{
    // Without a current player the way leads to the question for a name, in a state that
    // CUserNameMenu does not let Esc leave.
    CloseToState(TempPlayer.Name.empty() ? GameState::NewNameChange : GameState::MainMenu);
}

void CUserMenu::AskToDelete()
{
    const std::wstring name = GetSelectedName();
    if (!name.empty() && g_pUserDeleteMenu)
    {
        // The name has to be handed over before the state changes, as the question itself does not
        // know the selection.
        g_pUserDeleteMenu->SetPlayer(name);
        CloseToState(GameState::PlayerDelete);
    }
}
