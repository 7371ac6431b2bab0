#include "Levels/5-FarLight/Level_29.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_29.xml", Active = L"active_minigame_b29_back", Won = L"a_win_minigame_b29_back";

struct Level_29 : testing::Test
{
    SceneBench<CLevel_29> Log{File};

    Level_29()
    {
        Log.Start();
        Log.Set(Active, 1);
        Log.Run(L"a_start_minigame_b29_back");
    }

    void Join(std::initializer_list<int> dots, float pause = 0.45f)
    {
        Log.Hand().ClickEach(L"TM_B29Toshki%d", dots, pause);
    }
};

TEST_F(Level_29, ALineTooManyMustBeRubbedOutAgain)
{
    Log.Step(1.1f);
    Join({1, 9, 2, 5, 7, 8, 9, 6, 5, 8}); // 9 is no neighbour of 1; the way over 6 is wrong
    EXPECT_TRUE(Log.Shows(L"A_1Zasvet12"));
    Join({5, 6, 9, 5});
    EXPECT_FALSE(Log.Shows(L"A_1Zasvet12"));
    EXPECT_EQ(Log.Played(L"B29_Ubralas_liniya"), 3);
    EXPECT_EQ(Log.Ran(Won), 0);
    Join({8});
    EXPECT_EQ(Log.Ran(L"a_anim_action_1"), 1);
    EXPECT_EQ(Log.Ran(Won), 1);
}

TEST_F(Level_29, NoPressIsReadWhileTheDotsAppearOrALineIsDrawn)
{
    Join({1}, 1);
    EXPECT_EQ(Log.Played(L"B29_Aktivirovali_pervuyu_tochku"), 0);
    Join({1, 2, 5}, 0);
    EXPECT_EQ(Log.Played(L"B29_Aktivirovali_pervuyu_tochku"), 1);
    EXPECT_EQ(Log.Played(L"B29_Dobavilas_liniya"), 1);
}

TEST_F(Level_29, LongScribblingIsAnsweredAndTheSolutionIsNot)
{
    Log.Step(1.1f);
    Join({1, 2, 1, 2, 1, 2, 1, 2, 1, 2, 1});
    EXPECT_EQ(Log.Ran(L"a_wrong_minigame_Back_29"), 0);
    Join({2});
    EXPECT_EQ(Log.Ran(L"a_wrong_minigame_Back_29"), 1);
    Log.Run(L"a_reload_minigame");
    Log.Solve();
    EXPECT_EQ(Log.Ran(L"a_wrong_minigame_Back_29"), 1);
    EXPECT_EQ(Log.Ran(Won), 1);
}

TEST_F(Level_29, ShuttingItWipesThePageAndASkipAfterTheWinDoesNothing)
{
    Log.Step(1.1f);
    Join({3, 6});
    Log.Click(L"T_B29CloseBook");
    EXPECT_EQ(Log.Ran(L"a_out_of_mg_b29"), 1);
    Log.Solve();
    Log.Run(L"a_skip");
    Log.Step(2);
    EXPECT_EQ(Log.Ran(Won), 1);
}

TEST(Level_29Damaged, ItCanBeSkippedButOnlyWhileItLiesOpen)
{
    DamagedBench<CLevel_29> log(File, R"(<Object NameModel="A_PuhLetaet_03"/>)");
    log.Start();
    for (const int open : {0, 1})
    {
        log.Set(Active, open);
        log.Run(L"a_skip");
        log.Step(1.2f);
        EXPECT_EQ(log.Ran(Won), open);
    }
}

}
