#include "Levels/2-StillWater/Level_3_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_3_MG.xml", Won = L"B3_MG_comdlete", Turned = L"B3MG_Vraschaem_kruzhochek";

struct Level_3_MG : testing::Test
{
    SceneBench<CLevel_3_MG> Ceiling{File};

    Level_3_MG() { Ceiling.StartWith(L"B3_MG_is_active"); }

    void Turn(int disc, int times)
    {
        while (times-- > 0)
        {
            Ceiling.Click(kvt::Format(L"S_Fishka%d", disc));
        }
    }
    float AngleOf(int disc) { return Ceiling->GetStaticObject(kvt::Format(L"S_Fishka%d", disc))->GetAngleAxisY(); }
};

TEST_F(Level_3_MG, ItsSolutionWinsOnceAndThenNothingTurns)
{
    Ceiling.Solve();
    const int turns = Ceiling.Played(Turned);
    Turn(2, 1);
    Ceiling.Run(L"a_reload_minigame");
    Ceiling.Step(1);
    EXPECT_EQ(Ceiling.Played(Turned), turns);
    EXPECT_EQ(Ceiling.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B3_MG"));
    EXPECT_EQ(Ceiling.CountProblems(), 0);
}

TEST(StarChart, StarsMayStandAnyWayAndAnEvenSwellEitherWay)
{
    StarChart chart;
    while (chart.TurnTowardsHome())
    {
        chart.AdvanceTurns(1);
    }
    ASSERT_TRUE(chart.IsSolved());
    constexpr int star = 31, swell = 57;
    chart.TurnQuarter(star);
    chart.TurnQuarter(swell);
    chart.AdvanceTurns(1);
    EXPECT_FALSE(chart.IsSolved());
    chart.TurnQuarter(swell);
    chart.AdvanceTurns(1);
    EXPECT_TRUE(chart.IsSolved());
}

TEST_F(Level_3_MG, ADiscTurnsByLeftClicksOnItAndByNothingElse)
{
    Turn(10, 1);
    Ceiling.Hand().RightClick();
    Turn(53, 2); // with the next one, the whole fish
    Turn(54, 1);
    Ceiling.Step(1);
    EXPECT_EQ(Ceiling.Played(Turned), 4);
    EXPECT_EQ(AngleOf(10), 0);
    for (const int besideTheFish : {45, 52, 61, 62})
    {
        EXPECT_NE(AngleOf(besideTheFish), 0) << besideTheFish;
    }
}

TEST_F(Level_3_MG, TheMeritCountsClicksOnTheBoardSinceTheLastReset)
{
    constexpr int toSpare = 129 - 103; // what the merit allows, less what the solution takes
    Turn(1, toSpare + 1);
    Ceiling.Solve();
    ASSERT_EQ(Ceiling.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());

    Ceiling.Leave();
    Ceiling.Start();
    Turn(2, 2);
    Ceiling.Run(L"a_reload_minigame");
    constexpr int round = 4;
    Turn(3, round); // after the way back
    for (const CHand::SSpot& beside : {CHand::SSpot(-390, 0), {400, 0}, {0, -228}})
    {
        Ceiling.Click(beside);
    }
    Turn(1, toSpare - round);
    Ceiling.Solve();
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(14));
}

TEST_F(Level_3_MG, ASkipOutlastsAResetBeforeAndAfterIt)
{
    Turn(2, 1);
    Ceiling.Run(L"a_reload_minigame");
    Ceiling.Run(L"B3_MG_skip");
    Ceiling.Step(0.1f);
    Ceiling.Run(L"a_reload_minigame");
    Ceiling.Step(1.5f);
    EXPECT_EQ(Ceiling.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
}

TEST(Level_3_MGDamaged, WithoutMostOfItsDiscsAndGearsItCanBeBegunAndSkipped)
{
    DamagedBench<CLevel_3_MG> ceiling(File, R"(<Object NameModel="S_Fishka2"/>)");
    ceiling.Start();
    ceiling.Click({0, 0});
    EXPECT_EQ(ceiling.Played(Turned), 0);
    ceiling.Run(L"B3_MG_start");
    ceiling.Click({0, 0});
    EXPECT_EQ(ceiling.Played(Turned), 1);
    ceiling.Run(L"B3_MG_skip");
    ceiling.Step(1.5f);
    EXPECT_EQ(ceiling.Ran(Won), 1);
}

}
