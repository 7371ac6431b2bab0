#include "BasePlayers.h"
#include "GameBench.h"
#include "GameState.h"
#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/Windows/Tasks.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"
#include "Tavo/Input/Key.h"

#include <gtest/gtest.h>

using namespace GameState;

namespace {

// Anna is at the main menu.
class SmallWindows : public testing::Test
{
protected:
    void SetUp() override
    {
        Game.Step();
        TempPlayer.Name = L"Anna";
        g_pNoSoundMenu->SetVisible(false); // with a sound card or without
        g_NextGameState = MainMenu;
        Game.Step();
    }

    // In the longest frames there are.
    template <class F> bool Until(F condition)
    {
        for (int frame = 0; frame < 200 && !condition(); ++frame)
        {
            Game.Step(0.05f);
        }
        return condition();
    }

    void Settle(const CMenuWindow* window)
    {
        Until([window] { return !window->IsMoving(); });
    }

    void Press(const CMenuWindow* window, const wchar_t* button)
    {
        Settle(window);
        Game.Click(window, button);
        Settle(window);
    }

    void Escape(const CMenuWindow* window)
    {
        Settle(window);
        Game.Key(Key::Escape);
        Settle(window);
    }

    CTestFolder Home{"SmallWindows"};
    CGameBench Game{Home.Get()};
};

TEST_F(SmallWindows, TheProgramEndsOnlyWhenThePlayerHasSaidSoAndTheWindowHasGone)
{
    Game.Key(Key::Escape);
    Escape(g_pExitMenu);
    EXPECT_FALSE(g_pExitMenu->GetVisible());

    Game.Key(Key::Escape);
    Game.Key(Key::Escape); // while it comes
    Press(g_pExitMenu, L"BNo");
    EXPECT_FALSE(g_pExitMenu->GetVisible());
    EXPECT_EQ(g_GameState, MainMenu);

    Game.Key(Key::Escape);
    Settle(g_pExitMenu);
    Game.Click(g_pExitMenu, L"BYes");
    Game.Key(Key::Escape); // while it goes
    EXPECT_TRUE(Game.IsRunning());
    EXPECT_TRUE(Until([&] { return !Game.IsRunning(); }));
}

TEST_F(SmallWindows, EachEndingHasItsOwnWordsAndIsSavedAsAnnounced)
{
    const std::pair<int SInfoPlayer::*, std::wstring> endings[] = {{&SInfoPlayer::MainStoryEnded, L"Text"},
                                                                   {&SInfoPlayer::BonusChapterEnded, L"Text2"}};
    for (const auto& [ended, words] : endings)
    {
        TempPlayer.*ended = 1;
        g_pWinMenu->Open();
        for (const wchar_t* text : {L"Text", L"Text2"})
        {
            EXPECT_EQ(bool(g_pWinMenu->GetChild(text)->GetVisible()), text == words);
        }
        SInfoPlayer saved;
        BaseP->FindPlayer(L"Anna", saved);
        EXPECT_EQ(saved.*ended, 2);
        Press(g_pWinMenu, L"BOk");
        EXPECT_FALSE(g_pWinMenu->GetVisible());
    }
}

TEST_F(SmallWindows, AMessageTriesItsFolderOnceAndTakesNoPageForOne)
{
    g_pGameMsgWnd->SetFileToOpen("http://example.invalid/");
    for (const bool first : {true, false})
    {
        Game.Log().Clear();
        g_pGameMsgWnd->ShowMessage(L"t_gmsgwnd_title_dis_hint", L"t_gmsgwnd_msg_dis_hint");
        g_pGameMsgWnd->Close();
        EXPECT_EQ(Game.Log().Contains(L"Refused to open"), first);
    }
}

// She has skipped the film, stands on the Landing and has pressed Esc.
class Paused : public SmallWindows
{
protected:
    void SetUp() override
    {
        SmallWindows::SetUp();
        TempPlayer.Tutorial = TempPlayer.TutorialFeatures = 0;
        g_NextGameState = InGame;
        ASSERT_TRUE(Until([] { return g_pLogic->IsStarted(); }));
        Game.Click(g_pRolikInterfaceMenu, L"BSkip");
        ASSERT_TRUE(Until([] {
            const CBaseEpisod* episode = g_pLogic->GetEpisod();
            return episode && episode->GetState() == CBaseEpisod::Playing;
        }));
        Pause();
    }

    void Pause()
    {
        Game.Key(Key::Escape);
        ASSERT_TRUE(Until([] { return g_GameState == PauseMenu; }));
    }

    static bool Shows(const wchar_t* button) { return g_pEscMenu->GetChild(button)->GetVisible(); }
    static float XOf(const wchar_t* button) { return g_pEscMenu->GetChild(button)->GetPosition3D().x; }
};

TEST_F(Paused, TheGameGoesOnByTheButtonAndByEscButNotWhileTheMenuComes)
{
    Escape(g_pEscMenu);
    Game.Run(0.1f); // the same Esc does not pause it again
    EXPECT_EQ(g_GameState, InGame);

    Pause();
    Game.Key(Key::Escape);
    Settle(g_pEscMenu);
    EXPECT_EQ(g_GameState, PauseMenu);
    Press(g_pEscMenu, L"BContinue");
    EXPECT_EQ(g_GameState, InGame);
}

TEST_F(Paused, TheOptionsLeadBackHereAndAfterLeavingTheGameToTheMainMenu)
{
    Press(g_pEscMenu, L"BOptions");
    ASSERT_EQ(g_GameState, Options);
    Press(g_pOptionsMenu, L"BCancel");
    ASSERT_EQ(g_GameState, PauseMenu);

    Press(g_pEscMenu, L"BExit");
    ASSERT_TRUE(Until([] { return g_GameState == MainMenu; }));
    EXPECT_EQ(g_ReturnGameState, MainMenu);
    SInfoPlayer saved;
    BaseP->FindPlayer(L"Anna", saved);
    EXPECT_EQ(saved.Progress[0].StepName, L"Step_003");
}

TEST_F(Paused, NoButtonLeadsToAWindowThatTheGameLacks)
{
    struct CGoals : CTasks
    {
        void Open() override { ++Opened; }
        int Opened = 0;
    } goals;
    goals.SetVisible(false);
    CTasks* const real = std::exchange(g_pTasks, &goals);
    g_pEscMenu->Open();
    EXPECT_LT(XOf(L"BContinue"), 0);
    Press(g_pEscMenu, L"BTasks");
    EXPECT_EQ(goals.Opened, 1);
    EXPECT_EQ(g_GameState, PauseMenu);

    g_pTasks = nullptr;
    g_pEscMenu->CloseTo(CEscMenu::ETarget::Tasks);
    Settle(g_pEscMenu);
    EXPECT_EQ(g_pEscMenu->GetAlpha(), 1); // it has come back
    EXPECT_FALSE(Shows(L"BTasks"));
    g_pTasks = real;
}

TEST_F(Paused, AMessageOverTheMenuTakesEscForItself)
{
    Settle(g_pEscMenu);
    g_pGameMsgWnd->ShowMessage(L"t_gmsgwnd_title_caution", L"t_gmsgwnd_msg_content_after_main_game");
    Escape(g_pGameMsgWnd);
    EXPECT_FALSE(g_pGameMsgWnd->GetVisible());
    EXPECT_FALSE(g_pEscMenu->IsMoving());
    EXPECT_EQ(g_GameState, PauseMenu);
}

TEST_F(Paused, ANoticeHoldsTheGameUntilItIsClosed)
{
    Press(g_pEscMenu, L"BContinue");
    g_pBeyondMenu->SetGhostTexts(L"t_titleFirst", L"t_textFirst");
    g_pBeyondMenu->Open();
    g_pLogic->PauseForWindow();
    g_pBeyondMenu->ReLoadTexts(); // the form's own keys must not win
    EXPECT_EQ(g_pBeyondMenu->GetChild<kvtgame::CGUILabel>(L"Title")->GetText(), L"A fidget");

    Escape(g_pBeyondMenu);
    EXPECT_EQ(g_GameState, InGame);
    Press(g_pBeyondMenu, L"BOk");
    EXPECT_FALSE(g_pBeyondMenu->GetVisible());
    Pause(); // the story takes keys again
}

}
