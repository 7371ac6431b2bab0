#include "Levels/4-StormOnLoan/Level_15_MG2.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Random.h"

#include <gmock/gmock.h>

using namespace LongCut;
using testing::ElementsAre;

namespace {

void Row(Race& race, float seconds)
{
    for (int i = 0; i < int(seconds / StepTime) && !race.HasCrashed(); i++)
    {
        race.Step();
    }
}

TEST(LongCut, TheBoatLiesLevelBeforeThreePiecesThatLeaveNoLaneFree)
{
    const Race race(DebrisKinds);
    EXPECT_NEAR(race.GetBoat().Port.Position.z, 39.44f, 3); // she still bobs
    EXPECT_EQ(race.GetBoat().Roll, 0);
    const auto& debris = race.GetRiver().GetDebris();
    ASSERT_EQ(debris.size(), 4u);
    EXPECT_EQ(debris[0].Position, (kvtmath::Vec3{0, -8192, -600}));
    EXPECT_EQ(debris[1].Position, (kvtmath::Vec3{630, -16384, -600}));
    EXPECT_EQ(debris[2].Position, (kvtmath::Vec3{-630, -16384, -600}));
    EXPECT_NEAR(debris[3].Position.y, -23210.67f, 0.1f);
}

TEST(LongCut, EveryKindOfFlotsamWrecksWhoDoesNotSteer)
{
    for (uint32_t seed = 0; seed < 30; seed++)
    {
        kvt::SeedRandom(seed);
        Race race(DebrisKinds);
        const int ahead = race.GetRiver().GetDebris().front().Kind;
        race.Start();
        Row(race, 12);
        EXPECT_TRUE(race.HasCrashed()) << seed;
        EXPECT_EQ(race.GetLastHit(), ahead) << seed;
    }
}

TEST(LongCut, ALaneChangeEndsInItsLaneAndCanBeTakenBack)
{
    Race race; // an empty channel
    race.Start();
    EXPECT_TRUE(race.StartLaneChange(Left));
    Row(race, 2);
    EXPECT_NEAR(race.GetBoat().Eye.x, -LaneWidth, 20);

    EXPECT_FALSE(race.StartLaneChange(Right));
    Row(race, 0.25f);
    EXPECT_TRUE(race.StartLaneChange(Left));
    Row(race, 58);
    EXPECT_NEAR(race.GetBoat().Eye.x, -LaneWidth, 20);
    EXPECT_TRUE(race.GetRiver().GetDebris().empty());
    EXPECT_TRUE(race.TakeWin());
    EXPECT_FALSE(race.TakeWin());
}

struct Level_15_MG2 : testing::Test
{
    SceneBench<CLevel_15_MG2> Cut{L"Back_15_MG2.xml"};

    Level_15_MG2() { Cut.Start(); }
};

TEST_F(Level_15_MG2, ALookoutGetsAcrossWhateverComes)
{
    for (int seed = 1; seed <= 4; seed++)
    {
        kvt::SeedRandom(uint32_t(seed));
        Cut.Solve();
        EXPECT_EQ(Cut.Ran(L"B15_MG2_complete"), seed);
        Cut.Leave();
        Cut.Start();
    }
    EXPECT_EQ(Cut.Played(L"B15MG2_Vrezaemsya"), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B15_MG2"));
    EXPECT_EQ(Cut.CountProblems(), 0);
}

TEST_F(Level_15_MG2, OnlyAWholeClickCastsOffAndAnOarRestsInItsOuterLane)
{
    const CHand::SSpot left{-300, 0}, button{L"T_MG_Start"};
    Cut.Drag(button, left);
    Cut.Drag(left, button);
    EXPECT_FALSE(Cut->GetRace().IsStarted());

    Cut.Click(button);
    for (int i = 0; i < 2; i++)
    {
        Cut.Click(left);
        Cut.Step(1);
    }
    EXPECT_EQ(Cut.Played(L"B15MG2_Dergaem_levyi_rychag"), 1);
    EXPECT_NEAR(Cut->GetRace().GetBoat().Eye.x, -LaneWidth, 20);
}

TEST_F(Level_15_MG2, ACrashLeadsBackToTheButtonWhichWaitsForTheFade)
{
    Cut.Click(L"T_MG_Start");
    ASSERT_TRUE(Cut.Hand().WaitFor([&] { return Cut.Played(L"B15MG2_Vrezaemsya") == 1; }, 15));
    Cut.Click(L"T_MG_Start");
    EXPECT_TRUE(Cut.Shows(L"S_Dark"));
    EXPECT_FALSE(Cut->GetRace().IsStarted());
    Cut.Step(1.5f);
    Cut.Click(L"T_MG_Start");
    EXPECT_TRUE(Cut->GetRace().IsStarted());
}

TEST_F(Level_15_MG2, OnASlowComputerTheBoatIsNoFaster)
{
    Cut.Click(L"T_MG_Start");
    for (int i = 0; i < 20; i++)
    {
        Cut->UpdateLogic(0.1f, nullptr);
    }
    EXPECT_NEAR(Cut->GetRace().GetSpeed(), 0.09f, 0.01f);
}

TEST_F(Level_15_MG2, WhoHasSkippedItCannotCrashAnyMore)
{
    Cut.Click(L"T_MG_Start");
    Cut.Step(2);
    Cut.Run(L"B15_MG2_skip");
    Cut.Step(12);
    EXPECT_TRUE(Cut->GetRace().IsStarted());
    EXPECT_EQ(Cut.Played(L"B15MG2_Vrezaemsya"), 0);
}

TEST(Level_15_MG2Damaged, WithoutItsModelsTheChannelIsEmptyAndCanBeSkipped)
{
    DamagedBench<CLevel_15_MG2> cut(L"Back_15_MG2.xml", R"(<Object NameModel="Back_____1"/>
        <Object NameModel="S_EndRender"/><Object TriangleModel="T_MG_Start"/>)");
    cut.Start();
    cut.Click(L"T_MG_Start");
    cut.Step(12);
    EXPECT_TRUE(cut->GetRace().IsStarted());
    cut.Run(L"B15_MG2_skip");
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B15_MG2"));
    EXPECT_EQ(cut.Ran(L"B15_MG2_complete"), 0);
}

}
