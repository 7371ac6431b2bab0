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

TEST_F(Level_3_MG, StarsMayStandAnyWayAndAnEvenSwellEitherWay)
{
    Turn(32, 1);
    Turn(58, 1);
    Ceiling.Solve();
    EXPECT_EQ(Ceiling.Ran(Won), 0);
    Turn(58, 1);
    Ceiling.Step(0.3f);
    EXPECT_EQ(Ceiling.Ran(Won), 1);
}

TEST_F(Level_3_MG, TheRightButtonTurnsADiscBack)
{
    Turn(2, 1);
    Ceiling.Hand().RightClick();
    Ceiling.Hand().RightClick();
    Turn(2, 1);
    Ceiling.Solve();
    EXPECT_EQ(Ceiling.Ran(Won), 1);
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
    Turn(3, round); // the first ends the way back, and counts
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
