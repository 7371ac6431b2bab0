// Which screen is on, what it does in a frame, and how one follows another.

#include "Game.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/BaseLoadProgress.h"
#include "App/Source/DevConsole.h"
#include "GameState.h"
#include "Helpers/source/MainMenuMusic.h"
#include "Interface/Menus/BadWindowModeMenu.h"
#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Menus/CongratulationsMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Menus/SaveOptionsMenu.h"
#include "Interface/Menus/SelectDifficultyMenu.h"
#include "Interface/Menus/SelectHintMenu.h"
#include "Interface/Menus/UserDeleteMenu.h"
#include "Interface/Menus/UserExistMenu.h"
#include "Interface/Menus/UserMenu.h"
#include "Interface/Menus/UserNameMenu.h"
#include "Interface/Menus/UserNameMenuMnogo.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Achievement.h"
#include "Interface/Windows/AchievementMove.h"
#include "Interface/Windows/CreditsMenu.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Interface/Windows/GuideWnd.h"
#include "Interface/Windows/Tasks.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Logic/Merits.h"
#include "Players/InfoPlayer.h"
#include "Players/PlayerOptions.h"
#include "Players/PlayerSaver.h"
#include "Tavo/Core/Find.h"

using namespace GameState;

namespace {

using Form = kvtgame::CGUIForm;

// These two lie over every screen; while one is open nothing else moves.
Form* GetFrontWindow()
{
    Form* notice = IsShown(g_pBadWindowModeMenu) ? g_pBadWindowModeMenu : nullptr;
    // The exit menu comes first: with both open, the notice gets no step until the exit menu is
    // closed.
    return IsShown(g_pExitMenu) ? g_pExitMenu : notice;
}

bool IsOverGame() // the window was opened from the pause menu
{
    // ChangeState sets this back to MainMenu as soon as the main menu or the story is on.
    return g_ReturnGameState == PauseMenu;
}

// A screen that is one window over the main menu or over the paused game.
struct SWindowScreen
{
    // One row ties a state to the window that it shows. EnterWindowScreen uses it to open the
    // window, UpdateWindowScreen to step it and RenderScreen to draw it.
    int State;
    Form* (*GetWindow)();
    void (*Open)(bool fromPause);
};

// The template takes the address of the global pointer, not its value. So the tables can be built
// at compile time, although the windows are made later, and each call reads the pointer as it is
// then.
template <auto* Pointer> Form* Window()
{
    return *Pointer;
}

template <auto* Pointer> void Open(bool fromPause)
{
    // Decided at compile time for each window type: if its Open takes the flag it gets it,
    // otherwise fromPause is dropped.
    if constexpr (requires { (*Pointer)->Open(fromPause); }) // it looks different over the game
    {
        (*Pointer)->Open(fromPause);
    }
    else
    {
        (*Pointer)->Open();
    }
}

// The three name states share one window and differ only in the state number. A request that has
// neither a row here nor a case in Enter leaves the screen as it is.
constexpr SWindowScreen WindowScreens[] = {
    {Options, Window<&g_pOptionsMenu>, Open<&g_pOptionsMenu>},
    {Credits, Window<&g_pCreditsMenu>, Open<&g_pCreditsMenu>},
    {Players, Window<&g_pUserMenu>, Open<&g_pUserMenu>},
    {NewNameCreate, Window<&g_pUserNameMenu>, Open<&g_pUserNameMenu>},
    {NewNamePlay, Window<&g_pUserNameMenu>, Open<&g_pUserNameMenu>},
    {NewNameChange, Window<&g_pUserNameMenu>, Open<&g_pUserNameMenu>},
    {PlayerDelete, Window<&g_pUserDeleteMenu>, Open<&g_pUserDeleteMenu>},
    {PlayerExists, Window<&g_pUserExistMenu>, Open<&g_pUserExistMenu>},
    {TooManyPlayers, Window<&g_pUserNameMenuMnogo>, Open<&g_pUserNameMenuMnogo>},
    {KeepMode, Window<&g_pSaveOptionsMenu>, Open<&g_pSaveOptionsMenu>},
    {Difficulty, Window<&g_pSelectDifficultyMenu>, Open<&g_pSelectDifficultyMenu>},
};

// Null for a state without a row, such as Title or MainMenu; callers must check.
const SWindowScreen* FindWindowScreen(int state)
{
    return kvt::Find(WindowScreens, state, &SWindowScreen::State);
}

// Windows that open over the running story, in the order in which they are drawn. The story stands still meanwhile.
constexpr Form* (*WindowsOverGame[])() = {
    Window<&g_pSelectHintMenu>, Window<&g_pTasks>,       Window<&g_pAchievement>,
    Window<&g_pBeyondMenu>,     Window<&g_pGameMsgWnd2>, Window<&g_pCongratulationsMenu>,
    Window<&g_pGuideWnd>,
};
// These are stepped and drawn over the pause menu. They are also in the list above, since they can
// open over the running story as well.
constexpr Form* (*WindowsOverPause[])() = {Window<&g_pAchievement>, Window<&g_pTasks>, Window<&g_pGuideWnd>};

// Extras and replays do not count.
void CountPlayTime(float dt)
{
    // UpdateInGame calls this before it looks at the windows, so time spent in a window over the
    // story counts, while time in the pause menu does not.
    if (TempPlayer.ProgressIndex == ProgressSlot::MainStory)
    {
        TempPlayer.PlayTime += dt;
    }
    else if (TempPlayer.ProgressIndex == ProgressSlot::BonusChapter)
    {
        TempPlayer.BonusPlayTime += dt;
    }
}

}

// ---- Update

void CGame::UpdateScreen(float dt, kvtgame::CMouseCursor* cursor)
{
    // The front window takes the whole frame; the screen below gets neither time nor cursor.
    if (Form* front = GetFrontWindow())
    {
        front->Update(dt, cursor);
        return;
    }
    switch (g_GameState)
    {
    case Title:
        LoadProgress.reset();
        // A false answer ends the title. The request is entered by ChangeState after drawing, and
        // Enter turns MenuAfterTitle into MainMenu.
        if (!g_pMainMenu->UpdateBackground(dt, cursor))
        {
            g_NextGameState = MenuAfterTitle;
        }
        break;
    case MainMenu:
        UpdateMainMenu(dt, cursor);
        break;
    case InGame:
        UpdateInGame(dt, cursor);
        break;
    case PauseMenu:
        UpdatePause(dt, cursor);
        break;
    default:
        UpdateWindowScreen(dt, cursor);
        break;
    }
}

void CGame::UpdateMainMenu(float dt, kvtgame::CMouseCursor* cursor)
{
    g_AutoPlayMode = 0;
    // The name is cleared just below, so the extras are brought up once on the return and not in
    // every frame.
    if (!TempPlayer.ExtrasReplay.empty() && g_pExtrasMenuExt)
    {
        g_pExtrasMenuExt->SetVisible(true); // the player comes back from something that she has replayed
    }
    TempPlayer.ExtrasReplay.clear();
    g_pMainMenu->UpdateBackground(dt, cursor);
    g_pMainMenu->Update(dt, cursor);
}

void CGame::UpdateWindowScreen(float dt, kvtgame::CMouseCursor* cursor)
{
    // Over the paused game the main menu is not what lies behind the window, so it is not moved.
    // RenderScreen chooses its backdrop by the same test.
    if (!IsOverGame())
    {
        g_pMainMenu->UpdateBackground(dt, cursor);
    }
    if (const SWindowScreen* screen = FindWindowScreen(g_GameState))
    {
        screen->GetWindow()->Update(dt, cursor);
    }
}

void CGame::UpdateInGame(float dt, kvtgame::CMouseCursor* cursor)
{
    CountPlayTime(dt);
    // Stays true for a window that closes itself in this frame, so the story moves again only in
    // the next one.
    bool covered = false;
    for (const auto getWindow : WindowsOverGame)
    {
        Form* window = getWindow();
        if (!IsShown(window))
        {
            continue;
        }
        covered = true;
        window->Update(dt, cursor);
        // It was shown before its Update, so being invisible now means that it has just closed;
        // the pause that came with it ends here.
        if (!window->GetVisible())
        {
            Logic->ResumeAfterWindow();
        }
    }
    if (!covered)
    {
        // Asked only when no window is open. The message then gets its first step in the next
        // frame, as the loop above is already over.
        TellOfFailedSave();
        Logic->Update(dt, cursor);
    }
    Merits::WatchDifficulty();
}

// When it interrupts nothing.
void CGame::TellOfFailedSave()
{
    const CBaseEpisod* episode = Logic->GetEpisod();
    // TakeFailure stands last so that it is asked only when the message can be shown at once;
    // otherwise the failure waits for a better moment.
    if (episode && episode->CanInteract() && Logic->IsRunning() && Saver->TakeFailure())
    {
        g_pGameMsgWnd2->ShowMessage(L"t_gmsgwnd_title_not_saved", L"t_gmsgwnd_msg_not_saved");
        // UpdateInGame ends this pause when the message window closes.
        Logic->PauseForWindow();
    }
}

void CGame::UpdatePause(float dt, kvtgame::CMouseCursor* cursor)
{
    // Unlike in UpdateInGame, a window that closes here does not resume the story: the pause menu
    // below it is still on.
    bool covered = false;
    for (const auto getWindow : WindowsOverPause)
    {
        if (Form* window = getWindow(); IsShown(window))
        {
            covered = true;
            window->Update(dt, cursor);
        }
    }
    if (!covered)
    {
        g_pEscMenu->Update(dt, cursor);
        Logic->Update(dt, cursor);
    }
}

// ---- Render

void CGame::Render()
{
    RenderScreen();
    RenderShown(g_pExitMenu);
    RenderShown(g_pBadWindowModeMenu);
    RenderShown(g_pAchievementMove);
    // Comes after all drawing, so one state holds for the Update and Render of a frame.
    ChangeState();
}

void CGame::RenderScreen()
{
    // The last test is for a window opened from the pause menu: with Options on and PauseMenu as
    // the return state, the story is drawn and the options over it, without the pause menu.
    if (g_GameState == InGame || g_GameState == PauseMenu || IsOverGame())
    {
        Logic->Render();
    }
    else
    {
        g_pMainMenu->Render();
    }
    if (g_GameState == InGame)
    {
        for (const auto getWindow : WindowsOverGame)
        {
            RenderShown(getWindow());
        }
    }
    else if (g_GameState == PauseMenu)
    {
        g_pEscMenu->Render();
        for (const auto getWindow : WindowsOverPause)
        {
            RenderShown(getWindow());
        }
    }
    else if (const SWindowScreen* screen = FindWindowScreen(g_GameState))
    {
        screen->GetWindow()->Render();
    }
}

// ---- From one screen to another

void CGame::ChangeState()
{
    if (g_NextGameState == g_GameState)
    {
        return;
    }
    if (g_GameState == Players)
    {
        // Must run before the request is read, since it may replace MainMenu by ApplyMode.
        UsePlayerSettings();
    }
    const int wanted = g_NextGameState;
    const int entered = Enter(wanted);
    // A request such as Resume (96) ends in InGame (8). Storing 8 as the next state makes both
    // equal; otherwise the request would be entered again after each frame. A newer request made
    // inside Enter is kept for the next call.
    if (g_NextGameState == wanted) // nobody has asked for yet another one meanwhile
    {
        g_NextGameState = entered;
    }
    g_GameState = entered;
    if (entered == MainMenu || entered == InGame)
    {
        g_ReturnGameState = MainMenu;
    }
}

// Does what the request is for; answers the state that is on afterwards.
int CGame::Enter(int state)
{
    // g_GameState still holds the screen that is being left, and the Enter methods below rely on
    // that.
    switch (state)
    {
    case MainMenu:
    case MenuAfterTitle:
        return EnterMainMenu();
    case InGame:
        return EnterGame();
    case PauseMenu:
        Saver->SaveSoon();
        g_pEscMenu->Open();
        return PauseMenu;
    case PauseMenuAtOnce:
        g_pEscMenu->ResetClosed();
        return PauseMenu;
    case Title:
        g_pMainMenu->SetPhase(CMainMenu::Title);
        g_pMainMenu->Show();
        g_pMainMenu->PrepareScreen();
        // A step of no time and without a cursor, before the title is first drawn.
        g_pMainMenu->UpdateBackground(0, nullptr);
        return Title;
    case ApplyMode:
        // If the new mode works, the window of KeepMode opens. If not, the old mode is set again
        // and the return screen follows; if that fails too, the game quits.
        return Enter(ChangeDisplay(BaseAppSettings.VideoPending) ? KeepMode : OldMode);
    case OldMode:
        return ChangeDisplay(BaseAppSettings.Video) ? Enter(g_ReturnGameState) : Quit;
    case LeaveGame:
        // The state stays InGame because the story must still be stepped and drawn while it fades
        // out.
        Logic->ExitToMainMenu();
        return InGame;
    case Resume:
        Logic->ResumeAfterWindow();
        return InGame;
    case ResumeSilently:
        return InGame;
    case Guide:
        if (!g_pGuideWnd)
        {
            return Enter(Resume); // nobody else would end the pause
        }
        g_pGuideWnd->Open();
        return InGame;
    case Quit:
        return Quit;
    default:
        return EnterWindowScreen(state);
    }
}

int CGame::EnterMainMenu()
{
    g_InfoBackName.clear();
    g_InfoRegionName.clear();
    // Only a story that is being left has progress to save; coming from a menu window there is
    // none.
    if (g_GameState == InGame || g_GameState == PauseMenu)
    {
        Logic->SaveProgress();
        SavePlayerInfo();
    }
    g_pMainMenu->SetPhase(CMainMenu::Returning);
    g_pMainMenu->Show();
    PlayMainMenuMusic();
    return MainMenu;
}

int CGame::EnterGame()
{
    if (g_GameState == Difficulty)
    {
        SavePlayerInfo(); // her choice
    }
    constexpr float musicFade = 2; // seconds
    if (!TempPlayer.IsExtras())    // the extras keep the menu's music
    {
        StopMainMenuMusic(musicFade);
    }
    // When Quit was asked for during the start, falling back to the main menu would only start its
    // music. InGame is answered instead, and ChangeState keeps the Quit request.
    if (Logic->StartSteps() || g_NextGameState == Quit)
    {
        return InGame;
    }
    return EnterMainMenu(); // there is nothing to play
}

int CGame::EnterWindowScreen(int state)
{
    const SWindowScreen* screen = FindWindowScreen(state);
    if (!screen)
    {
        // An unknown request keeps the present screen, and ChangeState then drops the request.
        return g_GameState;
    }
    // The state has not changed yet, so this is true just when the pause menu is the screen being
    // left.
    screen->Open(g_GameState == PauseMenu);
    return state;
}

// The player list is left: the display and the loudness are those of the player who was chosen.
void CGame::UsePlayerSettings()
{
    UsePlayerVolumes();
    const kvtcore::SVideoMode mode{TempPlayer.FullScreen != 0, TempPlayer.Width, TempPlayer.Height};
    // A step from the list to another window, such as PlayerDelete, changes no display; only the
    // way back to the main menu does. A player with the present mode skips the question of
    // KeepMode.
    if (g_NextGameState == MainMenu && !IsSameDisplay(mode, BaseAppSettings.Video))
    {
        BaseAppSettings.VideoPending = mode;
        g_NextGameState = ApplyMode;
    }
}

bool CGame::ChangeDisplay(const kvtcore::SVideoMode& mode)
{
    const bool changed = GetGameApp()->ChangeDisplay(mode);
    // Done whether or not the change worked; the answer tells only of the change itself.
    ReInit();
    return changed;
}
