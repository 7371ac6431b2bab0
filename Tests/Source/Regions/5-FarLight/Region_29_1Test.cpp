#include "Regions/5-FarLight/Region_29_1.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_29_Hog_reg_1.xml", Active = L"active_minigame_h29_r1_mg";
constexpr auto Won = L"a_final_minigame_h29_r1_mg";

TEST(KeyMaze, LetsOutOnlyAtTheGapAndNearlyHalfATurnEitherWay)
{
    for (const float angle : {2.8f, 3.1f, -2.9f, 2.9f + 6.283f})
    {
        EXPECT_TRUE(KeyMaze::LetsOut(KeyMaze::Exit, angle)) << angle;
    }
    EXPECT_FALSE(KeyMaze::LetsOut(KeyMaze::Exit, 2.79f));
    EXPECT_FALSE(KeyMaze::LetsOut(KeyMaze::Exit, 3.11f));
    EXPECT_FALSE(KeyMaze::LetsOut(93, 3));
}

struct Region_29_1 : testing::Test
{
    SceneBench<CRegion_29_1> Lid{File};

    Region_29_1() { Lid.StartWith(Active); }

    kvtmath::Vec3 Key() { return Lid.Hand().PivotOf(L"S_H29Kljuch"); }
};

TEST_F(Region_29_1, AResetDuringASlideLeavesItSolvable)
{
    Lid.Hand().Turn({0, 150}, {0, 0}, -66);
    Lid.Step(0.2f);
    Lid.Run(L"a_reload_minigame");
    Lid.Solve();
    Lid.Click({0, 150});
    Lid.Step(1);
    EXPECT_EQ(Lid.Ran(Won), 1);
    EXPECT_EQ(Lid.CountProblems(), 0);
}

TEST_F(Region_29_1, ASkipWhileItIsHeldAtItsCentreBringsTheKeyToTheGap)
{
    Lid.Hover({0, 0});
    Lid.Hand().Press();
    Lid.Hand().MoveTo({100, 50}, 5);
    Lid.Run(L"a_skip");
    Lid.Hand().Release();
    Lid.Step(4.3f); // as long as the script waits
    EXPECT_LT(kvtmath::Distance2D(Key(), {112, 0, 194}), 2);
    EXPECT_EQ(Lid.Ran(Won), 0);
}

TEST(Region_29_1Damaged, WithoutItsPointsItStillTurns)
{
    DamagedBench<CRegion_29_1> lid(File, R"(<Object NameModel="Back_29_Hog_reg_1_02"/>
        <Object TriangleModel="T_PoleIgry"/>)");
    lid.StartWith(Active);
    lid.Hand().DragBy(L"T_PoleIgry", {10, 0, 10});
    lid.Run(L"a_skip");
    lid.Step(5);
    EXPECT_EQ(lid.Played(L"B29Hog_Otpuskaem_krug"), 1);
}

}
