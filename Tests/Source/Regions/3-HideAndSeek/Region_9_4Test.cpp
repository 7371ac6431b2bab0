#include "Regions/3-HideAndSeek/Region_9_4.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_9_reg_4.xml", Win = L"a_final_minigame_b9_mg_reg_4";

void StartActive(CSceneBench& compass)
{
    compass.Set(L"active_minigame_b9_mg_reg_4", 1);
    compass.StartWith(L"fake_active_minigame_b9_mg_reg_4");
}

struct Region_9_4 : testing::Test
{
    SceneBench<CRegion_9_4> Compass{File};

    void SetUp() override { StartActive(Compass); }
    void Turn(std::initializer_list<int> magnets) { Compass.Hand().ClickEach(L"TM_Knopka_%.2d", magnets, 0.35f); }
    bool BallIsAt(float x, float z) { return kvtmath::Distance2D(Compass.Hand().PivotOf(L"A_Sharik"), {x, 0, z}) < 1; }
};

}

TEST_F(Region_9_4, TheBallGoesWhereTheMagnetsHoldIt)
{
    EXPECT_TRUE(BallIsAt(68, -68));
    Turn({1, 4});
    EXPECT_TRUE(BallIsAt(-78, -68));
    Turn({2, 3});
    EXPECT_TRUE(BallIsAt(-78, 78));
    EXPECT_EQ(Compass.Ran(Win), 0);
    Compass.Run(L"a_reload_minigame");
    EXPECT_TRUE(BallIsAt(68, -68));
    Turn({4, 3});
    EXPECT_TRUE(BallIsAt(0, 0));
    EXPECT_EQ(Compass.Ran(Win), 1);
}

TEST_F(Region_9_4, ItsSolutionWinsOnceAndThenNothingMoves)
{
    Compass.Solve();
    Turn({3});
    Compass.Run(L"a_reload_minigame");
    Compass.Run(L"a_skip");
    EXPECT_TRUE(BallIsAt(0, 0));
    EXPECT_TRUE(Compass.Shows(L"O_B9Magnit_1_05") && Compass.Shows(L"O_B9Magnit_2_01"));
    EXPECT_EQ(Compass.Ran(Win), 1);
    EXPECT_EQ(Compass.CountProblems(), 0);
}

TEST_F(Region_9_4, ASkipDuringATurnLeavesTheBallInTheMiddle)
{
    Compass.Click(L"TM_Knopka_04");
    ASSERT_TRUE(Compass.Shows(L"O_B9Magnit_4_06"));
    Compass.Run(L"a_skip");
    Compass.Step(1);
    EXPECT_TRUE(BallIsAt(0, 0));
    EXPECT_TRUE(Compass.Shows(L"O_B9Magnit_4_05"));
    EXPECT_EQ(Compass.Ran(Win), 1);
}

TEST(Region_9_4Damaged, WithoutBallPathAndMagnetsItsButtonsStillSolveIt)
{
    DamagedBench<CRegion_9_4> compass(File, R"(<Object NameModel="Reg_6"/>
        <Object TriangleModel="TM_Knopka_%.2d" Numbers="1 4"/>)");
    StartActive(compass);
    compass.Solve();
    EXPECT_EQ(compass.Ran(Win), 1);
}
