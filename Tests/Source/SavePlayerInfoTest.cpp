#include "Players/BasePlayers.h"

#include "Benches/GameBench.h"
#include "GameState.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"

#include <gtest/gtest.h>

namespace {

// What the next start would find if the machine stopped now.
SInfoPlayer ReadFromDisk()
{
    CBasePlayers players(CGlobalFileSystemGetInstance2()->GetUserFolder());
    players.Load();
    SInfoPlayer info;
    players.FindPlayer(TempPlayer.Name, info);
    return info;
}

}

TEST(SavePlayerInfo, NeverWritesHalfAStepOfTheStory)
{
    CTestFolder home("SavePlayerInfo");
    CGameBench game(home.Get());
    EXPECT_FALSE(SavePlayerInfo()) << "there is no player yet";
    TempPlayer = {.Name = L"Ibby", .DifficultyMode = 0, .Tutorial = 0, .TutorialFeatures = 0};
    TempPlayer.GetCurrentProgress().StepName = L"Step_002"; // behind the film
    g_NextGameState = GameState::InGame;
    ASSERT_TRUE(game.WaitFor([] {
        const CBaseEpisod* episode = g_pLogic->GetEpisod();
        return episode && episode->GetState() == CBaseEpisod::Playing && g_pLogic->IsSettled();
    }));
    TempPlayer.AddPredmet(L"B1Key", 1, 1);
    ASSERT_TRUE(SavePlayerInfo());

    g_pLogic->GetEpisod()->GetLevel()->RunAction(L"del_push_B1Key", RunType::Run); // the key goes now, the door later
    ASSERT_FALSE(TempPlayer.HasPredmet(L"B1Key"));
    TempPlayer.MusicVolume = 0.25f;
    ASSERT_TRUE(SavePlayerInfo());
    EXPECT_TRUE(ReadFromDisk().HasPredmet(L"B1Key"));
    EXPECT_EQ(ReadFromDisk().MusicVolume, 0.25f);

    g_pLogic->SaveProgress();
    ASSERT_TRUE(SavePlayerInfo());
    EXPECT_FALSE(ReadFromDisk().HasPredmet(L"B1Key"));
}
