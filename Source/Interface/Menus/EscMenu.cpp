/*
 * Leads from the pause menu to other screens and windows. A button that leaves the menu only notes
 * where to go, as a game state or as a Target, and starts the closing; OnClosed() acts on the note
 * when the menu has gone. Before the way leads to something that comes back, g_ReturnGameState is
 * set to the pause menu. The buttons are arranged anew at each opening, according to the windows
 * that exist.
 */
#include "Interface/Menus/EscMenu.h"

#include "GameState.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Achievement.h"
#include "Interface/Windows/BookVH.h"
#include "Interface/Windows/GuideWnd.h"
#include "Interface/Windows/Tasks.h"

#include <utility>

namespace {

// The result tells OnClosed() whether anything has taken the menu's place; false brings the menu
// back.
template <class Window> bool OpenIfThere(Window* window)
{
    if (window)
    {
        window->Open();
    }
    return window != nullptr;
}

}

CEscMenu::CEscMenu() : CMenuWindow(EKind::Screen, MenuWay::FromCorner)
{
    // Continue and exit need no way back, so they go straight to CloseToState(). Options and
    // difficulty return here and take the longer way through CloseToWindowScreen().
    Commands.Add(L"EscBCContinue", [this] { CloseToState(GameState::Resume); });
    Commands.Add(L"EscBCExit", [this] { CloseToState(GameState::LeaveGame); });
    Commands.Add(L"EscBCOptions", [this] { CloseToWindowScreen(GameState::Options); });
    Commands.Add(L"EscBCSelectDifficulty", [this] { CloseToWindowScreen(GameState::Difficulty); });
    Commands.Add(L"EscBCStrategy", [this] { AskForGuide(); });
    Commands.Add(L"EscBCTasks", [this] { CloseTo(ETarget::Tasks); });
    Commands.Add(L"EscBCCollection", [this] { CloseTo(ETarget::Collection); });
    Commands.Add(L"EscBCAchievements", [this] { CloseTo(ETarget::Achievements); });
    Commands.Add(L"EscBCMagicMachine", [this] { CloseTo(ETarget::MagicMachine); });
}

void CEscMenu::Open()
{
    Target = ETarget::None;
    ArrangeButtons();
    Show();
}

// Does what Open() does, but without Show(): the tween is put at rest in its final place instead.
void CEscMenu::ResetClosed()
{
    Target = ETarget::None;
    ArrangeButtons();
    Tween.Rest(*this);
}

// The second column leads to windows that a game may lack. Without any of them the first one stands in the middle.
void CEscMenu::ArrangeButtons()
{
    const std::pair<const wchar_t*, bool> secondColumn[] = {
        {L"BTasks", g_pTasks != nullptr},
        {L"BAchievements", g_pAchievement != nullptr},
        {L"BStrategy", g_pGuideWnd != nullptr},
        {L"BMagicMachine", CanVisitTheEngine()},
    };
    bool twoColumns = false;
    for (const auto& [name, present] : secondColumn)
    {
        SetShown(*this, name, present);
        // The button itself is asked, not the flag: only one that is really on show makes a second
        // column.
        twoColumns = twoColumns || IsShown(GetChild(name));
    }
    for (const wchar_t* name : {L"BContinue", L"BOptions", L"BDifficulty", L"BExit"})
    {
        if (kvtgame::CGUIBaseObject* button = GetChild(name))
        {
            // Goes by the saved place, not the present one, so the menu can change between one and
            // two columns any number of times. A button saved at x = -150 moves to 0 when it is
            // alone and finds its way back to -150 later.
            const kvtmath::Vec3 home = button->GetSavePos();
            button->SetPosition3D({twoColumns ? home.x : 0, home.y, home.z});
        }
    }
}

int CEscMenu::Update(float dt, Cursor cursor)
{
    // The message takes the whole frame, so the buttons beneath it cannot be clicked.
    if (IsShown(g_pGameMsgWnd))
    {
        g_pGameMsgWnd->Update(dt, cursor);
        return 0;
    }
    return CMenuWindow::Update(dt, cursor);
}

int CEscMenu::Render()
{
    CMenuWindow::Render();
    // Drawn last, to lie over the menu.
    RenderShown(g_pGameMsgWnd);
    return 0;
}

void CEscMenu::OnEscape()
{
    CloseToState(GameState::Resume);
}

void CEscMenu::CloseToWindowScreen(int state)
{
    g_ReturnGameState = GameState::PauseMenu;
    CloseToState(state);
}

void CEscMenu::CloseTo(ETarget target)
{
    // Nothing opens yet; the target waits for OnClosed().
    Target = target;
    g_ReturnGameState = GameState::PauseMenu;
    Close();
}

void CEscMenu::AskForGuide()
{
    if (g_pGuideWnd)
    {
        CloseTo(ETarget::Guide);
    }
    else
    {
        // The menu stays open under the message and gets no frames until that has closed, so its
        // state is cleared beforehand.
        ClearState();
        g_pGameMsgWnd->ShowMessage(L"t_gmsgwnd_title_caution", L"t_gmsgwnd_msg_content_after_main_game");
    }
}

void CEscMenu::OnClosed()
{
    // Without a target the base class carries out the change of state. Otherwise the target is
    // emptied as it is read, so that it cannot steer a later closing.
    if (Target == ETarget::None)
    {
        CMenuWindow::OnClosed();
    }
    else if (!OpenTarget(std::exchange(Target, ETarget::None)))
    {
        Open(); // or the game would stand still with nothing to click on
    }
}

bool CEscMenu::OpenTarget(ETarget target)
{
    switch (target)
    {
    case ETarget::Guide:
        return OpenIfThere(g_pGuideWnd);
    case ETarget::Tasks:
        return OpenIfThere(g_pTasks);
    case ETarget::Achievements:
        return OpenIfThere(g_pAchievement);
    case ETarget::MagicMachine:
        // The panel opens the engine within the running game, so falling through to Resume is
        // intended.
        g_pGamePanel->OpenMagicMachineBack();
        [[fallthrough]];
    default:
        g_NextGameState = GameState::Resume;
        return true;
    }
}
