// The game as it is built, from the title to the first step into Quay Street.

#include "App/Source/DevConsole.h"
#include "Benches/FirstChapterWalk.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

TEST(FirstChapter, IsPlayedByClicksToItsEnd)
{
    const CTestFolder home;
    CGameBench game(home.Get(), {.Width = 1366, .Height = 768});
    constexpr int problemsAtStart = 2; // both about the sound device
    CFirstChapterWalk walk(game);
    ASSERT_TRUE(game.GoToGameAsNewPlayer());
    ASSERT_TRUE(walk.GoToQuayStreet());
    CFirstChapterWalk::ExpectTheChapterIsDone();
    EXPECT_TRUE(TempPlayer.IsRolikWatched(L"R01"));
    EXPECT_FALSE(TempPlayer.SkippedScenesMain);

    ASSERT_TRUE(CStoryPlayer(game, EPace::Patient).WaitForHerTurn()); // the toll machine has had its say
    EXPECT_EQ(TempPlayer.GetCurrentProgress().GoalStates.at(2), 1) << "The silver dust goes on behind the gate";
    EXPECT_TRUE(game.WaitFor([] { return TempPlayer.GetCurrentProgress().Goals.back() == L"g004"; }, 10));
    EXPECT_EQ(game.Log().CountProblems(), problemsAtStart) << "No picture, sound, text or effect is missing";
}

TEST(FirstChapter, IsPlayedWithTheFilmSkippedOnASmallScreen)
{
    const CTestFolder home;
    CGameBench game(home.Get());
    CFirstChapterWalk walk(game);
    ASSERT_TRUE(game.GoToGameAsNewPlayer());
    walk.SkipFilm();
    ASSERT_TRUE(game.WaitFor([] { return g_pLogic->GetEpisod() != nullptr; }, 3));
    ASSERT_TRUE(walk.GoToQuayStreet());
    CFirstChapterWalk::ExpectTheChapterIsDone();
}

// Automatic play only follows hints: so there is a hint that helps, wherever the player stands.
TEST(FirstChapter, PlaysItself)
{
    const CTestFolder home;
    CGameBench game(home.Get());
    ASSERT_TRUE(game.GoToGameAsNewPlayer());
    g_AutoPlayMode = 1;
    ASSERT_TRUE(game.WaitFor(CFirstChapterWalk::IsOnQuayStreet, 600))
        << CFirstChapterWalk::CountMovesDone() << " moves are done";
    CFirstChapterWalk::ExpectTheChapterIsDone();
}

}
