#include "Benches/MenuBench.h"

#include "Interface/Menus/BadWindowModeMenu.h"
#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Menus/CustomDifficultyMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Menus/SaveOptionsMenu.h"
#include "Interface/Menus/SelectDifficultyMenu.h"
#include "Interface/Menus/SelectHintMenu.h"
#include "Interface/Menus/UserDeleteMenu.h"
#include "Interface/Menus/UserDestroyMenu.h"
#include "Interface/Menus/UserExistMenu.h"
#include "Interface/Menus/UserMenu.h"
#include "Interface/Menus/UserNameMenu.h"
#include "Interface/Menus/UserNameMenuMnogo.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/Windows/CreditsMenu.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Interface/Windows/MoreGames.h"
#include "Logic/Logic.h"
#include "Players/PlayerSaver.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>

namespace {

// Not the play menu: it waits half open behind the thanks.
bool AllStandStill()
{
    const std::initializer_list<CMenuWindow*> windows = {g_pBadWindowModeMenu,
                                                         g_pBeyondMenu,
                                                         g_pCustomDifficultyMenu,
                                                         g_pEscMenu,
                                                         g_pExitMenu,
                                                         g_pExtrasMenuExt,
                                                         g_pGameMsgWnd,
                                                         g_pOptionsMenu,
                                                         g_pSaveOptionsMenu,
                                                         g_pSelectDifficultyMenu,
                                                         g_pSelectHintMenu,
                                                         g_pUserDeleteMenu,
                                                         g_pUserDestroyMenu,
                                                         g_pUserExistMenu,
                                                         g_pUserMenu,
                                                         g_pUserNameMenu,
                                                         g_pUserNameMenuMnogo,
                                                         g_pWinMenu,
                                                         g_pCreditsMenu};
    return std::ranges::none_of(windows, &CMenuWindow::IsMoving) && !(g_pMoreGames && g_pMoreGames->IsMoving());
}

}

void CMenuBench::RestartToTitle(const std::filesystem::path& data)
{
    Game.reset();
    Game.emplace(Home.Get(), CGameBench::SOptions{.Data = data});
}

void CMenuBench::Restart(const std::filesystem::path& data)
{
    RestartToTitle(data);
    ASSERT_TRUE(Game->GoToMainMenu());
}

void CMenuBench::PlayAndPause()
{
    Press(g_pMainMenu, L"B_play");
    Press(g_pSelectDifficultyMenu, L"BApply");
    ASSERT_TRUE(Until([] { return g_pLogic->IsStarted(); }));
    Game->Click(g_pRolikInterfaceMenu, L"BSkip");
    ASSERT_TRUE(Until([] { return g_pSelectHintMenu->GetVisible(); }));
    Press(g_pSelectHintMenu, L"BOnlyFeatures");
    ASSERT_TRUE(Until([] { return !g_pSelectHintMenu->GetVisible(); }));
    Escape();
    ASSERT_TRUE(Reaches(GameState::PauseMenu));
}

void CMenuBench::Wait(float seconds)
{
    for (; seconds > 0; seconds -= LongFrame)
    {
        Game->Step(LongFrame);
    }
}

bool CMenuBench::Until(const std::function<bool()>& condition)
{
    for (float time = 0; time < 10 && !condition(); time += LongFrame)
    {
        Game->Step(LongFrame);
    }
    return condition();
}

void CMenuBench::Settle()
{
    Game->Step(LongFrame);
    ASSERT_TRUE(Until(AllStandStill)) << "A window never comes to rest";
}

bool CMenuBench::Reaches(int state)
{
    return Until([state] { return g_GameState == state && AllStandStill(); });
}

void CMenuBench::Press(const kvtgame::CGUIForm* window, const wchar_t* widget, int times)
{
    Settle();
    for (; times > 0; --times)
    {
        Game->Click(window, widget);
        Settle();
    }
}

void CMenuBench::Escape()
{
    Settle();
    Game->Key(Key::Escape);
    Settle();
}

void CMenuBench::EnterCommand(Str line)
{
    const auto openOrClose = [this] {
        CGlobalKeyboardGetInstance2()->Feed(Key::F1, true);
        Game->Key('C');
        CGlobalKeyboardGetInstance2()->Feed(Key::F1, false);
    };
    openOrClose();
    Game->Type(line);
    Game->Key(Key::Enter);
    openOrClose();
}

void CMenuBench::BecomePlayer(Str name)
{
    TempPlayer.Name = name;
    SavePlayerInfo();
}

SInfoPlayer CMenuBench::GetSaved(Str name)
{
    SInfoPlayer saved;
    BaseP->FindPlayer(name, saved);
    return saved;
}

std::wstring CMenuBench::GetText(const kvtgame::CGUIForm* window, const wchar_t* label)
{
    return window->GetChild<kvtgame::CGUILabel>(label)->GetText();
}
