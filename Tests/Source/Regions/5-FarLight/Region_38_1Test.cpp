#include "Regions/5-FarLight/Region_38_1.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_38_Hog_reg_1.xml", Active = L"start_H38R1_MG", Found = L"found_code_H38R1_MG";
constexpr auto Win = L"a_win_H38R1_MG", AnchorRises = L"a_default_weight_3";
constexpr auto Wrong = L"a_wrong_minigame_Back_38_Hog_reg_1";

struct Region_38_1 : testing::Test
{
    SceneBench<CRegion_38_1> Bench{File};

    void Start(int found)
    {
        Bench.Set(Active, 1);
        Bench.Set(Found, found);
        Bench.Start();
    }
    void Pull(std::initializer_list<int> weights) { Bench.Hand().ClickEach(L"TM_H38R1Tjanut_%.2d", weights, 0.05f); }
};

}

TEST_F(Region_38_1, AWrongOrderRisesAgainAndTheRightOneWinsOnce)
{
    Start(1);
    Pull({3, 2, 1, 4});
    Bench.Step(0.7f);
    EXPECT_EQ(Bench.Ran(AnchorRises), 1);
    EXPECT_EQ(Bench.Ran(Wrong), 1);
    Pull({3, 3, 2, 4, 1}); // while they still rise
    EXPECT_EQ(Bench.Ran(L"a_click_weight_3"), 2);
    EXPECT_EQ(Bench.Ran(Win), 0);
    Bench.Step(2);
    EXPECT_EQ(Bench.Ran(Win), 1);
    EXPECT_EQ(Bench.CountProblems(), 0);
}

TEST_F(Region_38_1, WithoutTheCodeTheSecondPullEndsTheTry)
{
    Start(0);
    Pull({3, 2});
    Bench.Step(2);
    EXPECT_EQ(Bench.Ran(L"a_show_top_text_h38r1"), 1);
    EXPECT_EQ(Bench.Ran(Wrong), 0);
    EXPECT_EQ(Bench.Ran(AnchorRises), 1);
    EXPECT_EQ(Bench.Ran(Win), 0);
}

TEST_F(Region_38_1, WeightsLeftHangingRiseAtTheNextVisit)
{
    Start(1);
    Pull({3});
    Bench.Leave();
    Bench.Start();
    EXPECT_EQ(Bench.Ran(AnchorRises), 1);
    Bench.Solve();
    EXPECT_EQ(Bench.Ran(Win), 1);
}

TEST_F(Region_38_1, ASkipPullsOnlyThoseThatStillHangHigh)
{
    Start(1);
    Pull({3});
    Bench.Run(L"a_skip");
    Bench.Step(2);
    for (const wchar_t* pull : {L"a_click_weight_1", L"a_click_weight_2", L"a_click_weight_3", L"a_click_weight_4"})
    {
        EXPECT_EQ(Bench.Ran(pull), 1) << pull;
    }
    EXPECT_EQ(Bench.Ran(AnchorRises), 0);
}

TEST_F(Region_38_1, AResetOrSkipDuringThePauseStopsTheJudging)
{
    Start(1);
    for (const wchar_t* button : {L"a_reload_minigame", L"a_skip"})
    {
        Pull({3, 2, 4, 1});
        Bench.Run(button);
        Bench.Step(1);
    }
    EXPECT_EQ(Bench.Ran(L"a_click_weight_1"), 2);
    EXPECT_EQ(Bench.Ran(Win), 0);
}

TEST(Region_38_1Damaged, AMissingMeshLeavesTheOtherWeightsToBePulled)
{
    DamagedBench<CRegion_38_1> bench(File, R"(<Object TriangleModel="TM_H38R1Tjanut_03"/>)");
    bench.StartWith(Active);
    bench.Click(L"TM_H38R1Tjanut_03");
    EXPECT_EQ(bench.Ran(L"a_click_weight_3"), 1);
}
