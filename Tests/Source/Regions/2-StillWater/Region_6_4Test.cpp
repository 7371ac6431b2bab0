#include "Regions/2-StillWater/Region_6_4.h"

#include "Benches/SceneBench.h"
#include "Tavo/Math/Angles.h"

#include <gtest/gtest.h>

using kvtmath::QuarterTurn;

namespace {

constexpr auto File = L"Back_6_Hog_reg_4.xml", Active = L"active_minigame_Back_6_Hog_reg_4";
constexpr auto Won = L"a_complite_minigame_Back_6_Hog_reg_4", Final = L"a_final_minigame_Back_6_Hog_reg_4";

TEST(FlumeWater, RunsAsFarAsTheLogsLeadItAndInTheEndToTheWheel)
{
    std::vector<int> logs(25, 0);
    const size_t all = 21;
    logs[24] = 2; // a straight one leads both ways
    EXPECT_EQ(FlumeWater(logs).GetReaches().size(), all);
    EXPECT_TRUE(FlumeWater(logs).IsAtWheel());

    const kvtmath::Vec3 rim{-94, 0, 196}, butt{-286, 0, 196};
    const std::tuple<int, int, size_t, kvtmath::Vec3> turned[] = {
        {2, 1, 2, rim},           // the third log, an elbow, has its back to it
        {2, 2, 2, rim},           // and still
        {2, 3, 3, {-46, 0, 244}}, // now it takes it on, and leads it over the upper edge
        {3, 1, 1, {-190, 0, 196}},
        {3, kvt::None, 1, {-190, 0, 196}}, // it turns just now
        {1, 1, 0, butt}};
    for (const auto& [log, quarters, reaches, end] : turned)
    {
        logs.assign(25, 0);
        logs[log - 1] = quarters;
        const FlumeWater water(logs);
        EXPECT_EQ(water.GetReaches().size(), reaches) << log << ", " << quarters;
        EXPECT_LT(kvtmath::Distance2D(water.GetEnd(), end), 0.1f) << log << ", " << quarters;
        EXPECT_FALSE(water.IsAtWheel());
    }
}

void Begin(CSceneBench& flume)
{
    flume.Start();
    flume.Run(L"a_visible_mg_item_Back_6_Hog_reg_4");
    flume.Run(L"a_start_mg_Back_6_Hog_reg_4");
}

struct Region_6_4 : testing::Test
{
    SceneBench<CRegion_6_4> Flume{File};

    void BeginWhole()
    {
        Flume.Set(Active, 1);
        Begin(Flume);
    }
    void Turn(std::initializer_list<int> logs, float pause = 0.3f)
    {
        Flume.Hand().ClickEach(L"T_H6Zona_%.2d", logs, pause);
    }
    float QuartersOf(int log)
    {
        return Flume->GetStaticObject(kvt::Format(L"S_H6Brevno_%.2d", log))->GetAngleAxisY() / QuarterTurn;
    }
};

TEST_F(Region_6_4, StraightLogsMayLieEitherWayAndTheDormouseAnyhow)
{
    BeginWhole();
    Turn({25, 25, 9});
    Flume.Solve();
    Turn({2});
    EXPECT_EQ(QuartersOf(2), 0) << "no click after the win";
    EXPECT_EQ(Flume.Ran(Won), 1);
    EXPECT_EQ(Flume.Ran(Final), 1);
    EXPECT_EQ(Flume.CountProblems(), 0);
}

TEST_F(Region_6_4, TheWaterSpillsWhereTheLogsEndUntilItComesToTheWheel)
{
    BeginWhole();
    Flume.Step(1);
    EXPECT_TRUE(Flume.Shows(L"S_FlowIn"));
    EXPECT_FALSE(Flume.Shows(L"S_FlowStraight")) << "the first log lies across";
    Turn({1});
    EXPECT_TRUE(Flume.Shows(L"S_FlowStraight"));
    EXPECT_TRUE(Flume.Shows(L"S_FlowSpill"));

    constexpr auto snail = L"a_wet_snail_H6R4";
    Turn({2, 2, 4, 4});
    EXPECT_EQ(Flume.Ran(snail), 0);
    Turn({4});
    EXPECT_EQ(Flume.Ran(snail), 1);

    constexpr auto stump = L"a_through_stump_H6R4";
    EXPECT_EQ(Flume.Ran(stump), 0);
    Flume.Run(L"a_reload_minigame");
    Flume.Solve();
    Flume.Step(2);
    EXPECT_GE(Flume.Ran(stump), 1);
    EXPECT_TRUE(Flume.Shows(L"S_FlowOut"));
    EXPECT_FALSE(Flume.Shows(L"S_FlowSpill"));
}

TEST_F(Region_6_4, WithALogMissingTwoTurnsMayBeTried)
{
    constexpr auto notReady = L"a_minigame_not_ready_Back_6_Hog_reg_4";
    Flume.Open(L"hpush", L"H6ChastMG");
    Begin(Flume);
    Turn({14, 25, 25, 25});
    EXPECT_FALSE(Flume.Shows(L"S_H6Brevno_14"));
    EXPECT_FLOAT_EQ(QuartersOf(25), 2);
    EXPECT_EQ(Flume.Ran(notReady), 3);

    Flume.Set(Active, 1);
    Flume.Run(L"a_put_item_H6ChastMG_Back_6_Hog_reg_4");
    Flume.Solve();
    EXPECT_EQ(Flume.Ran(Won), 1);
    EXPECT_EQ(Flume.Ran(notReady), 3);
}

TEST_F(Region_6_4, TheRightButtonTurnsALogBackUntilTheScriptEndsIt)
{
    BeginWhole();
    Turn({25});
    for (const float quarters : {0.f, 3.f})
    {
        Flume.Hand().RightClick();
        Flume.Step(0.3f);
        EXPECT_FLOAT_EQ(QuartersOf(25), quarters);
    }
    Flume.Run(L"a_end_mg_Back_6_Hog_reg_4");
    Turn({25});
    EXPECT_FLOAT_EQ(QuartersOf(25), 3);
}

TEST_F(Region_6_4, AResetEndsTheRunningTurn)
{
    BeginWhole();
    Turn({1});
    Turn({2}, 0.06f);
    Flume.Run(L"a_reload_minigame");
    Flume.Step(0.5f);
    EXPECT_FLOAT_EQ(QuartersOf(1), 1);
    EXPECT_FLOAT_EQ(QuartersOf(2), 2);
    Flume.Solve();
    EXPECT_EQ(Flume.Ran(Won), 1);
}

TEST_F(Region_6_4, ASkipDuringATurnLaysEveryLogAndCannotBeUndone)
{
    BeginWhole();
    Turn({2}, 0.06f);
    Flume.Run(L"a_skip");
    Flume.Run(L"a_reload_minigame");
    Flume.Step(0.5f);
    Turn({14});
    for (const int log : {1, 2, 3, 14, 24})
    {
        EXPECT_EQ(QuartersOf(log), 0) << log;
    }
    EXPECT_EQ(Flume.Ran(Won), 2);
    EXPECT_EQ(Flume.Ran(L"a_final_minigame_Back_6_Hog_reg_4_skip"), 1);
    EXPECT_EQ(Flume.Ran(Final), 0);
}

TEST_F(Region_6_4, WhileItIsClosedASkipDoesNotWinIt)
{
    BeginWhole();
    Flume.Leave();
    Flume->OnActionEvent(L"a_skip", RunType::Run);
    EXPECT_EQ(Flume.Ran(Won), 0);
}

TEST(Region_6_4Damaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CRegion_6_4> flume(File, R"(<Object NameModel="A_RenderModel"/>
        <Object NameModel="S_H6Brevno_01" Visible="0"/><Object TriangleModel="T_H6Zona_02"/>)");
    Begin(flume);
    flume.Click(L"T_H6Zona_02");
    flume.Run(L"a_skip");
    flume.Step(0.5f);
    EXPECT_TRUE(flume.Shows(L"S_H6Brevno_01"));
    EXPECT_EQ(flume.Ran(Won), 2);
}

}
