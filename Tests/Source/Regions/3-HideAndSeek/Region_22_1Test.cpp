#include "Regions/3-HideAndSeek/Region_22_1.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Active = L"fake_active_minigame_b22_mg_reg_1", Win = L"a_final_minigame_b22_mg_reg_1";

struct Region_22_1 : testing::Test
{
    SceneBench<CRegion_22_1> Locker{L"Back_22_reg_1.xml"};

    void SetUp() override { Locker.StartWith(L"for_render_b22_mg_reg_1"); }
    void Turn(std::initializer_list<int> wheels) { Locker.Hand().ClickEach(L"TM_B22Simvoli%d", wheels, 0.35f); }
};

}

TEST_F(Region_22_1, ItsSolutionWinsOnceAndThenNothingMoves)
{
    Locker.Set(Active, 1);
    Locker.Solve();
    Turn({1, 1, 1, 1, 1, 1, 2});
    Locker.Run(L"a_reload_minigame");
    Locker.Run(L"a_skip");
    EXPECT_TRUE(Locker.Shows(L"O_Simvoli1_11") && Locker.Shows(L"O_Simvoli2_01") && Locker.Shows(L"O_Simvoli3_07"));
    EXPECT_EQ(Locker.Ran(Win), 1);
    EXPECT_EQ(Locker.CountProblems(), 0);
}

TEST_F(Region_22_1, OneWheelTurnsAtATimeAndTheRightButtonTurnsItBack)
{
    Locker.Set(Active, 1);
    Locker.Hand().ClickEach(L"TM_B22Simvoli%d", {1, 1, 3}, 0.05f);
    Locker.Hand().ClickAtOnce(L"TM_B22Simvoli2");
    Locker.Hover(L"TM_B22Simvoli3");
    for (int i = 0; i < 2; i++)
    {
        Locker.Step(0.35f);
        Locker.Hand().RightClick();
    }
    Locker.Step(0.35f);
    EXPECT_TRUE(Locker.Shows(L"O_Simvoli1_05") && Locker.Shows(L"O_Simvoli2_03") && Locker.Shows(L"O_Simvoli3_03"));
}

TEST_F(Region_22_1, NobodyFindsTheWheelsAsTheLastVisitHasLeftThem)
{
    Locker.Set(Active, 1);
    Turn({1, 2, 2});
    Locker.Leave();
    Locker.Start();
    EXPECT_TRUE(Locker.Shows(L"O_Simvoli1_01") && Locker.Shows(L"O_Simvoli2_03") && Locker.Shows(L"O_Simvoli3_05"));
}

TEST_F(Region_22_1, TheRightSignsInTheMastsOrderAreAnswered)
{
    Locker.Set(Active, 1);
    Turn({2, 2, 3, 3, 3}); // anchor, bell, moon
    EXPECT_EQ(Locker.Ran(L"a_mast_order_B11Locker"), 1);
    EXPECT_EQ(Locker.Ran(Win), 0);
}

TEST_F(Region_22_1, BeforeTheFlagsItTurnsOnlyTwiceAndOnlyIfTheStoryAllows)
{
    Turn({1});
    EXPECT_TRUE(Locker.Shows(L"O_Simvoli1_01"));
    Locker.Set(L"for_neaktivnaya_igra_prokrutka_b22_r1", 1);
    Turn({1, 1, 1});
    EXPECT_TRUE(Locker.Shows(L"O_Simvoli1_05"));
    Locker.Run(L"a_reload_minigame"); // gives no tries back
    Turn({1});
    EXPECT_TRUE(Locker.Shows(L"O_Simvoli1_01"));
    EXPECT_EQ(Locker.Ran(L"a_vis_toptext_for_mg_b22_r1"), 2);
}

TEST_F(Region_22_1, ASkipCountsOnlyWhileItIsOpen)
{
    Locker.Leave();
    Locker.Run(L"a_skip");
    Locker.Start();
    EXPECT_EQ(Locker.Ran(Win), 0);
    Locker.Run(L"a_skip");
    Locker.Step(0.1f);
    EXPECT_EQ(Locker.Ran(Win), 1);
}
