/*
 * Turns what is typed into a new current player. The OK button and Accept both judge the name by
 * GetTypedName, so an entry that tidying leaves empty counts as none. Accept then leads to one of
 * three ends: no room, name taken, or player created. g_GameState tells from where the question
 * was asked, and so decides whether Esc works and where a new player goes next.
 */
#include "Interface/Menus/UserNameMenu.h"

#include "GameState.h"
#include "Interface/Menus/UserActions.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Players/BasePlayers.h"
#include "Tavo/Gui/GUIEditBox.h"

namespace {

constexpr kvtmath::Vec3 AboveScreenKeyboard{0, 0, 135};

}

CUserNameMenu::CUserNameMenu() : CMenuWindow(EKind::Screen, MenuWay::FromRight)
{
    Commands.Add(L"UserNBCOk", [this] { Accept(); });
    Commands.Add(L"UserNBOnEnter", [this] { Accept(); });
    Commands.Add(L"UserNBCCancel", [this] { CloseToState(GameState::MainMenu); });
}

int32_t CUserNameMenu::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CMenuWindow::LoadProperty(form, flags);
    Edit = GetChild<kvtgame::CGUIEditBox>(L"EditName");
    if (Edit)
    {
        // A player's name also appears in the name of her file, so the box is limited to
        // characters that a file name can hold.
        Edit->SetEnabledOnlySymbolFileSystem(true);
    }
    return result;
}

void CUserNameMenu::Open()
{
    if (Edit)
    {
        Edit->SetText(L"");
        Edit->SetFocus(true);
    }
    // The box has just been emptied, so the button starts disabled and does not keep its state
    // from the last opening.
    EnableOk();
    // Chosen anew at each opening, before Show: for a finger the window rests 135 units higher,
    // otherwise at its usual place.
    Tween.rest = IsFinger() ? AboveScreenKeyboard : kvtmath::Vec3{};
    Show();
}

void CUserNameMenu::Close()
{
    if (Edit)
    {
        Edit->SetFocus(false);
    }
    CMenuWindow::Close();
}

int CUserNameMenu::UpdateShown(float dt, Cursor cursor)
{
    if (Edit && !Edit->GetFocus() && !IsFinger()) // a click beside the box must not end the typing
    {
        Edit->SetFocus(true);
    }
    const int result = CMenuWindow::UpdateShown(dt, cursor);
    // This follows the base class's step, so that the button matches what the box holds at the end
    // of the frame.
    EnableOk();
    return result;
}

void CUserNameMenu::OnEscape()
{
    if (g_GameState == GameState::NewNameCreate) // the first player does not slip past the question by a key
    {
        CloseToState(GameState::MainMenu);
    }
}

std::wstring CUserNameMenu::GetTypedName() const
{
    return Edit ? CBasePlayers::TidyName(Edit->GetText()) : L"";
}

void CUserNameMenu::EnableOk()
{
    SetEnabled(*this, L"BOk", !GetTypedName().empty());
}

void CUserNameMenu::Accept()
{
    const std::wstring name = GetTypedName();
    if (name.empty() || IsMoving()) // moving: Enter and a click in one frame
    {
        return;
    }
    // Room is checked before the name: when the list is full, even a name that is already taken
    // leads to the notice about too many players.
    if (BaseP->IsFull())
    {
        CloseToState(GameState::TooManyPlayers);
    }
    else if (BaseP->HasPlayerName(name))
    {
        CloseToState(GameState::PlayerExists);
    }
    else
    {
        CreatePlayer(name);
        CloseToState(g_GameState == GameState::NewNamePlay ? GameState::Difficulty : GameState::MainMenu);
    }
}
