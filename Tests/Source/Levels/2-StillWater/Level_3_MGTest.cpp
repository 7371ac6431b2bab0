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
    while (chart.TurnTowardsHome() > 0)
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

// The fish: two discs show it, and four lie about it.
TEST_F(Level_3_MG, AWholeFigureStaysAndPutsTheDiscsAboutItRight)
{
    Turn(53, 2);
    Turn(54, 1);
    Ceiling.Step(1);
    EXPECT_TRUE(Ceiling.Shows(L"S_Figure6"));
    EXPECT_FALSE(Ceiling.Shows(L"S_Figure5"));
    for (const int disc : {45, 52, 53, 54, 61, 62})
    {
        EXPECT_EQ(AngleOf(disc), 0) << disc;
    }
    EXPECT_NE(AngleOf(51), 0);

    const int turns = Ceiling.Played(Turned);
    Turn(53, 1);
    Turn(62, 1);
    EXPECT_EQ(Ceiling.Played(Turned), turns);
    EXPECT_EQ(Ceiling.Ran(L"a_wrong_minigame_Back_3_MG"), 2);

    Ceiling.Run(L"a_reload_minigame");
    Ceiling.Step(1);
    EXPECT_FALSE(Ceiling.Shows(L"S_Figure6"));
    EXPECT_NE(AngleOf(53), 0);
}

TEST_F(Level_3_MG, TwoDiscsThatMeetSetTheWaveGoing)
{
    Turn(4, 3);
    Turn(7, 1);
    Ceiling.Step(1);
    EXPECT_EQ(Ceiling.Ran(L"a_wave_minigame_Back_3_MG"), 0) << "They are no neighbours";
    Turn(5, 1);
    Ceiling.Step(1);
    EXPECT_EQ(Ceiling.Ran(L"a_wave_minigame_Back_3_MG"), 1);
    for (int disc = 2; disc <= 8; disc++)
    {
        EXPECT_EQ(AngleOf(disc), 0) << disc;
    }
    EXPECT_NE(AngleOf(11), 0);

    Ceiling.Run(L"a_reload_minigame");
    Ceiling.Step(1);
    EXPECT_NE(AngleOf(4), 0);
}

TEST_F(Level_3_MG, ALongLookAtTheLastFigureIsAnswered)
{
    Ceiling.Step(11);
    EXPECT_EQ(Ceiling.Ran(L"a_nearly_6_minigame_Back_3_MG"), 0);
    Turn(53, 1); // the solution then turns it one too far
    Ceiling.Solve();
    Ceiling.Step(11);
    EXPECT_EQ(Ceiling.Ran(Won), 0);
    EXPECT_EQ(Ceiling.Ran(L"a_nearly_6_minigame_Back_3_MG"), 1);
    Turn(53, 3);
    Ceiling.Step(1);
    EXPECT_EQ(Ceiling.Ran(Won), 1);
}

TEST_F(Level_3_MG, TheRightButtonTurnsADiscBack)
{
    Turn(10, 1);
    Ceiling.Hand().RightClick();
    Ceiling.Hand().RightClick();
    Turn(10, 1);
    Ceiling.Solve();
    EXPECT_EQ(Ceiling.Ran(Won), 1);
}

TEST_F(Level_3_MG, TheMeritCountsClicksOnTheBoardSinceTheLastReset)
{
    constexpr int toSpare = 129 - 50; // what the merit allows, less what the solution takes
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

TEST(Level_3_MGDamaged, WithoutMostOfItsDiscsAndGearsItCanBeSkipped)
{
    DamagedBench<CLevel_3_MG> ceiling(File, R"(<Object NameModel="S_Fishka2"/>)");
    ceiling.Start();
    ceiling.Run(L"B3_MG_skip");
    ceiling.Step(1.5f);
    EXPECT_EQ(ceiling.Ran(Won), 1);
}

}
