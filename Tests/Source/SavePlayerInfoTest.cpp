/*
 * Checks when the player's progress reaches the disk, by changing TempPlayer in a running game and
 * reading the files back through a second set of players. Each test starts with the episode
 * playing and settled, since SetUp waits for that. The tests then provoke a save by losing focus,
 * by the pause menu, by waiting or by a direct call.
 */
#include "Players/PlayerSaver.h"

#include "Benches/GameBench.h"
#include "GameState.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Input/InputKeyboardWinPC.h"

#include <gtest/gtest.h>

namespace {

// What the next start would find if the machine stopped now.
SInfoPlayer ReadFromDisk()
{
    // Writing may still be under way, so it is finished first. The new CBasePlayers then loads
    // from the folder, and nothing held in memory can pass for saved.
    BaseP->FinishWriting();
    CBasePlayers players(CGlobalFileSystemGetInstance2()->GetUserFolder());
    players.Load();
    SInfoPlayer info;
    players.FindPlayer(TempPlayer.Name, info);
    return info;
}

// Home is declared before Game because Game is built on its folder and must be gone before the
// folder is.
struct Saving : testing::Test
{
    CTestFolder Home{"Saving"};
    CGameBench Game{Home.Get()};

    void SetUp() override
    {
        EXPECT_FALSE(SavePlayerInfo()) << "there is no player yet";
        TempPlayer = {.Name = L"Ibby", .DifficultyMode = 0, .Tutorial = 0, .TutorialFeatures = 0};
        TempPlayer.GetCurrentProgress().StepName = L"Step_002"; // behind the film
        g_NextGameState = GameState::InGame;
        ASSERT_TRUE(Game.WaitFor([] {
            const CBaseEpisod* episode = g_pLogic->GetEpisod();
            return episode && episode->GetState() == CBaseEpisod::Playing && g_pLogic->IsSettled();
        }));
    }
};

}

TEST_F(Saving, HappensAtThePauseMenuAndWhenTheFocusIsLost)
{
    TempPlayer.AddPredmet(L"B1Key", 1, 1);
    Game.SetFocus(false);
    EXPECT_TRUE(ReadFromDisk().HasPredmet(L"B1Key"));
    Game.SetFocus(true);

    // A second item, because the first is already on the disk and would prove nothing about this
    // save.
    TempPlayer.AddPredmet(L"B1Sovok", 1, 1);
    Game.Key(Key::Escape);
    ASSERT_TRUE(Game.WaitForState(GameState::PauseMenu, 0.5f));
    EXPECT_TRUE(ReadFromDisk().HasPredmet(L"B1Sovok"));
}

TEST_F(Saving, ThatFailsIsToldOnceAndMadeUpFor)
{
    const std::filesystem::path obstacle = CGlobalFileSystemGetInstance2()->GetUserFolder() / "ibby.tmp.new";
    // A folder that is not empty stands where the save wants its file, so writing fails until it
    // is removed.
    std::filesystem::create_directories(obstacle / "in the way");
    TempPlayer.AddPredmet(L"B1Key", 1, 1);
    ASSERT_TRUE(Game.WaitFor([] { return g_pGameMsgWnd2->GetVisible(); }, 5));
    Game.WaitUntilOpen(g_pGameMsgWnd2);
    Game.Key(Key::Escape);
    // The obstacle is still there for these eight seconds, yet the message must not come back.
    Game.Run(8);
    EXPECT_FALSE(g_pGameMsgWnd2->GetVisible());
    EXPECT_TRUE(g_pLogic->IsRunning());

    std::filesystem::remove_all(obstacle);
    // Nothing new is gained here, so the save has to be tried again by itself.
    Game.Run(3);
    EXPECT_TRUE(ReadFromDisk().HasPredmet(L"B1Key"));
}

TEST_F(Saving, HappensInTheMiddleOfAStepWhichIsFinishedWhenTheGameGoesOn)
{
    // Asked anew at each use, as StartSteps replaces the running episode and an old level pointer
    // would be stale.
    const auto level = [] { return g_pLogic->GetEpisod()->GetLevel(); };
    TempPlayer.AddPredmet(L"B1Key", 1, 1);
    level()->RunAction(L"del_push_B1Key"); // the key goes now, the door later
    ASSERT_TRUE(SavePlayerInfo());
    EXPECT_TRUE(level()->IsObjectVisible(L"S_Door"));

    // StartSteps goes on from TempPlayer, so the saved state is put there first.
    TempPlayer = ReadFromDisk();
    ASSERT_TRUE(g_pLogic->StartSteps()); // nothing of the running story is kept
    Game.Run(3);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B1Key"));
    EXPECT_FALSE(level()->IsObjectVisible(L"S_Door"));
}
