/*
 * Checks the small windows over the main menu and over the running story: the exit question, the
 * announcement of an ending, messages, notices and the pause menu. Esc belongs to whichever window
 * is on top, and a window on the move ignores it, so tests send a bare key to hit a moving window
 * and use Escape() or Press() to let it come to rest. Paused begins inside the story with the
 * pause menu open. States are asked for through g_NextGameState, and g_ReturnGameState says where
 * the options lead back to.
 */
#include "Benches/MenuBench.h"

#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/OptionsMenu.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/Windows/Tasks.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"

using namespace GameState;

namespace {

using SmallWindows = CMenuBenchWithAnna;

TEST_F(SmallWindows, TheProgramEndsOnlyWhenThePlayerHasSaidSoAndTheWindowHasGone)
{
    Game->Key(Key::Escape);
    Escape();
    EXPECT_FALSE(g_pExitMenu->GetVisible());

    Game->Key(Key::Escape);
    // Were this second Esc obeyed, the question would close again and there would be no BNo to
    // press.
    Game->Key(Key::Escape); // while it comes
    Press(g_pExitMenu, L"BNo");
    EXPECT_FALSE(g_pExitMenu->GetVisible());
    EXPECT_EQ(g_GameState, MainMenu);

    Game->Key(Key::Escape);
    Settle();
    Game->Click(g_pExitMenu, L"BYes");
    Game->Key(Key::Escape); // while it goes
    // The answer alone does not end the program; it runs on until the window has gone, and Esc
    // cannot call the answer back.
    EXPECT_TRUE(Game->IsRunning());
    EXPECT_TRUE(Until([&] { return !Game->IsRunning(); }));
}

TEST_F(SmallWindows, EachEndingHasItsOwnWordsAndIsSavedAsAnnounced)
{
    // Pointers to members let one loop serve both endings. In the second pass MainStoryEnded is
    // already 2, so the window has to choose its words by the ending that stands at 1.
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
        // Opening the window turns 1 into 2 and saves it, before BOk is pressed.
        EXPECT_EQ(GetSaved(L"Anna").*ended, 2);
        Press(g_pWinMenu, L"BOk");
        EXPECT_FALSE(g_pWinMenu->GetVisible());
    }
}

TEST_F(SmallWindows, AMessageTriesItsFolderOnceAndTakesNoPageForOne)
{
    g_pGameMsgWnd->SetFileToOpen("http://example.invalid/");
    // The first closing tries the address and is refused. The address is then forgotten, so the
    // second closing logs nothing.
    for (const bool first : {true, false})
    {
        Game->Log().Clear();
        g_pGameMsgWnd->ShowMessage(L"t_gmsgwnd_title_dis_hint", L"t_gmsgwnd_msg_dis_hint");
        g_pGameMsgWnd->Close();
        EXPECT_EQ(Game->Log().Contains(L"Refused to open"), first);
    }
}

// She has skipped the film, stands on the Landing and has pressed Esc.
class Paused : public SmallWindows
{
protected:
    void SetUp() override
    {
        SmallWindows::SetUp();
        PlayAndPause();
    }

    // Waits for the state only and not for the menu to come to rest, so a key sent right
    // afterwards meets a moving menu.
    void Pause()
    {
        Game->Key(Key::Escape);
        ASSERT_TRUE(Until([] { return g_GameState == PauseMenu; }));
    }

    static bool Shows(const wchar_t* button) { return g_pEscMenu->GetChild(button)->GetVisible(); }
    static float XOf(const wchar_t* button) { return g_pEscMenu->GetChild(button)->GetPosition3D().x; }
};

TEST_F(Paused, TheGameGoesOnByTheButtonAndByEscButNotWhileTheMenuComes)
{
    Escape();
    Game->Run(0.1f); // the same Esc does not pause it again
    EXPECT_EQ(g_GameState, InGame);

    Pause();
    Game->Key(Key::Escape);
    Settle();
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
    // Leaving through BExit has saved the step on which the story stood.
    EXPECT_EQ(GetSaved(L"Anna").Progress[0].StepName, L"Step_003");
}

TEST_F(Paused, TheMenuCanComeBackWithoutItsFlightAndLeaveWithoutWakingTheStory)
{
    Press(g_pEscMenu, L"BOptions");
    // One step is enough: the state reads PauseMenu, and the menu is already in place, opaque and
    // at x = 0.
    g_NextGameState = PauseMenuAtOnce;
    Game->Step();
    EXPECT_EQ(g_GameState, PauseMenu);
    EXPECT_FALSE(g_pEscMenu->IsMoving());
    EXPECT_EQ(g_pEscMenu->GetAlpha(), 1);
    EXPECT_EQ(g_pEscMenu->GetPosition3D().x, 0);

    const CBaseEpisod* episode = g_pLogic->GetEpisod();
    // The request is made first, and Esc follows it. As the story still rests, that key must not
    // pause it again.
    g_NextGameState = ResumeSilently;
    Escape();
    EXPECT_EQ(g_GameState, InGame) << "The story still rests, and takes no keys";
    EXPECT_EQ(g_ReturnGameState, MainMenu);
    EXPECT_EQ(g_pLogic->GetEpisod(), episode) << "It has not begun anew";
}

TEST_F(Paused, OnlyTheTimeInTheStoryCountsAsPlayed)
{
    // A copy to compare with. While paused, the time played must not grow at all and only the
    // total does; the tolerance of 0.2 s allows for whole frames and moving windows.
    const SInfoPlayer before = TempPlayer;
    Wait(1);
    EXPECT_EQ(TempPlayer.PlayTime, before.PlayTime);
    EXPECT_NEAR(TempPlayer.TotalTime, before.TotalTime + 1, 0.2);
    Escape();
    Wait(1);
    EXPECT_NEAR(TempPlayer.PlayTime, before.PlayTime + 1, 0.2);
    EXPECT_EQ(TempPlayer.BonusPlayTime, 0);
}

TEST_F(Paused, NoButtonLeadsToAWindowThatTheGameLacks)
{
    // Stands in for the window of tasks and only counts how often it is opened.
    struct CGoals : CTasks
    {
        void Open() override { ++Opened; }
        int Opened = 0;
    } goals;
    goals.SetVisible(false);
    CTasks* const real = std::exchange(g_pTasks, &goals);
    g_pEscMenu->Open();
    // With BTasks in the row, BContinue has to move left of the middle.
    EXPECT_LT(XOf(L"BContinue"), 0);
    Press(g_pEscMenu, L"BTasks");
    EXPECT_EQ(goals.Opened, 1);
    EXPECT_EQ(g_GameState, PauseMenu);

    g_pTasks = nullptr;
    // Called directly, as there may be no button to press. The menu finds no window to give way to
    // and comes back.
    g_pEscMenu->CloseTo(CEscMenu::ETarget::Tasks);
    Settle();
    EXPECT_EQ(g_pEscMenu->GetAlpha(), 1); // it has come back
    EXPECT_FALSE(Shows(L"BTasks"));
    g_pTasks = real;
}

TEST_F(Paused, AMessageOverTheMenuTakesEscForItself)
{
    Settle();
    g_pGameMsgWnd->ShowMessage(L"t_gmsgwnd_title_caution", L"t_gmsgwnd_msg_content_after_main_game");
    Escape();
    EXPECT_FALSE(g_pGameMsgWnd->GetVisible());
    EXPECT_FALSE(g_pEscMenu->IsMoving());
    EXPECT_EQ(g_GameState, PauseMenu);
}

TEST_F(Paused, ANoticeHoldsTheGameUntilItIsClosed)
{
    Press(g_pEscMenu, L"BContinue");
    g_pBeyondMenu->SetTexts(L"k_ghost_window", L"t_titleFirst", L"k_ghost_window", L"t_textFirst");
    // Opening the notice does not stop the story by itself; whoever opens it also calls
    // PauseForWindow(), as here.
    g_pBeyondMenu->Open();
    g_pLogic->PauseForWindow();
    g_pBeyondMenu->ReLoadTexts(); // the form's own keys must not win
    EXPECT_EQ(GetText(g_pBeyondMenu, L"Title"), L"A fidget");

    // Esc neither pauses the game nor closes the notice, which still has its BOk to press.
    Escape();
    EXPECT_EQ(g_GameState, InGame);
    Press(g_pBeyondMenu, L"BOk");
    EXPECT_FALSE(g_pBeyondMenu->GetVisible());
    Pause(); // the story takes keys again
}

}
