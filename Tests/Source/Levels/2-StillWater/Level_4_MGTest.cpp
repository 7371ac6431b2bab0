#include "Levels/2-StillWater/Level_4_MG.h"

#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Math/Angles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_4_MG.xml", Active = L"active_minigame_b4_mg";
constexpr auto Won = L"a_complite_minigame_b4_mg", Penny = L"S_B4MonetaSklep", Slot = L"S_B4MonetaSklepFinal";

// ---- The class over its own drawing

struct Level_4_MG : testing::Test
{
    SceneBench<CLevel_4_MG> Machine{File};

    Level_4_MG() { Machine.StartWith(Active); }

    void Turn(std::initializer_list<int> knobs, float pause = 1.1f)
    {
        Machine.Hand().ClickEach(L"TM_Krutilka_%.2d", knobs, pause);
    }
    kvtmath::Vec3 PlaceOf(const wchar_t* model) { return Machine.Hand().PivotOf(model); }
    bool PennyIsAt(const kvtmath::Vec3& place) { return kvtmath::Distance2D(PlaceOf(Penny), place) < 0.5f; }
    float AngleOf(const wchar_t* model) { return Machine->GetStaticObject(model)->GetAngleAxisY(); }
};

TEST_F(Level_4_MG, ItsSolutionBringsThePennyToTheSlotAndWinsOnce)
{
    Machine.Solve();
    Turn({4, 4});
    EXPECT_TRUE(PennyIsAt(PlaceOf(Slot)));
    EXPECT_EQ(Machine.Ran(Won), 1);
    EXPECT_EQ(Machine.Ran(L"a_final_minigame_b4_mg"), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B4_MG"));
    EXPECT_EQ(Machine.CountProblems(), 0);
}

TEST_F(Level_4_MG, TheArmsThatTheSolutionLeavesOutFitTheirPlacesToo)
{
    Turn({20, 17, 7, 12, 1, 20, 18, 6, 13, 5, 11, 16, 2, 8, 15, 5, 11, 3, 9, 2, 10, 4});
    EXPECT_TRUE(PennyIsAt(PlaceOf(Slot)));
    EXPECT_EQ(Machine.Ran(Won), 1);
}

// How many ways of at most so many turns lead to the slot.
int CountWays(const TollWorks& works, int turns)
{
    if (works.IsSolved() || turns == 0)
    {
        return works.IsSolved();
    }
    int ways = 0;
    for (int knob = 0; knob < TollWorks::KnobCount; knob++)
    {
        if (works.CanTurn(knob))
        {
            TollWorks next = works;
            next.Turn(knob);
            ways += CountWays(next, turns - 1);
        }
    }
    return ways;
}

TEST(TollWorks, HasOneShortestWayOfFourteenTurns)
{
    EXPECT_EQ(CountWays({}, 13), 0);
    EXPECT_EQ(CountWays({}, 14), 1);
}

TEST_F(Level_4_MG, TheMeritAllowsTwentyTurns)
{
    Turn({13, 19, 12, 1, 20, 18, 6, 13, 5, 11, 11, 11, 11, 11, 11, 11, 3, 9, 2, 10, 4}); // 21
    ASSERT_EQ(Machine.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());

    Machine.Leave();
    Machine.Start();
    Turn({20, 20, 20, 20, 20, 20});
    Machine.Solve(); // 14 more
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(12));
}

TEST_F(Level_4_MG, OnlyAnArmAtThePennyAnswersAndNoneWhileOneTurns)
{
    Turn({19});
    EXPECT_THAT(Machine.Drawn(kvtcore::EDraw::Overlay), IsEmpty());
    EXPECT_EQ(Machine.Played(L"B4MG_Vraschaem"), 0);

    Turn({13}, 0.2f);
    EXPECT_THAT(Machine.Drawn(kvtcore::EDraw::Overlay), ElementsAre(L"A_Krutilka_13"));
    Machine.Hand().ClickAtOnce(L"TM_Krutilka_13");
    EXPECT_EQ(Machine.Played(L"B4MG_Vraschaem"), 1);
    Turn({13, 20}, 0.2f);
    EXPECT_EQ(Machine.Played(L"B4MG_Vraschaem"), 3);
}

TEST_F(Level_4_MG, TheNeedleGoesOnByAMarkWithEveryTurnUpToTheLast)
{
    constexpr auto needle = L"S_Needle";
    constexpr float mark = 148 / 24.f * kvtmath::Degree; // as drawn
    Turn({20});
    EXPECT_NEAR(AngleOf(needle), -mark, 0.001f);
    Turn({20, 20});
    EXPECT_NEAR(AngleOf(needle), -3 * mark, 0.001f);
    for (int turn = 4; turn <= 26; turn++)
    {
        Turn({20});
        EXPECT_EQ(Machine.Ran(L"a_many_turns_b4_mg"), turn > 20) << turn;
    }
    EXPECT_NEAR(AngleOf(needle), -24 * mark, 0.01f);
    Machine.Run(L"a_reload_minigame");
    Machine.Step(2);
    EXPECT_EQ(AngleOf(needle), 0);
}

TEST_F(Level_4_MG, AResetDuringATurnPutsEverythingBack)
{
    const kvtmath::Vec3 funnel = PlaceOf(Penny);
    Turn({13});
    Turn({19}, 0.4f);
    Machine.Run(L"a_reload_minigame");
    Machine.Step(1);
    EXPECT_TRUE(PennyIsAt(funnel));
    EXPECT_EQ(AngleOf(L"A_Krutilka_19"), 0);

    Machine.Solve();
    EXPECT_TRUE(PennyIsAt(PlaceOf(Slot)));
    EXPECT_EQ(Machine.Ran(Won), 1);
}

TEST_F(Level_4_MG, ASkipEndsTheTurnAndLeavesTheWinToTheScript)
{
    Turn({13}, 0.4f);
    Machine.Run(L"a_skip");
    Machine.Step(0.3f);
    EXPECT_FALSE(PennyIsAt(PlaceOf(Slot))) << "It flies for half a second";
    EXPECT_NEAR(AngleOf(Penny), 0.4f * kvtmath::HalfTurn, 0.1f) << "As the arm has turned it";
    Machine.Run(L"a_reload_minigame");
    Machine.Step(0.3f);
    Turn({20});
    EXPECT_TRUE(PennyIsAt(PlaceOf(Slot)));
    EXPECT_EQ(AngleOf(L"A_Krutilka_13"), 0);
    EXPECT_EQ(Machine.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B4_MG"));
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
}

TEST_F(Level_4_MG, WhoLeavesHalfWayOrAfterASkipBeginsAnew)
{
    Turn({13, 19});
    Turn({12}, 0.4f);
    Machine.Leave();
    Machine.Start();
    Machine.Run(L"a_skip");
    Machine.Leave();
    Machine.Start();
    Machine.Solve();
    EXPECT_TRUE(PennyIsAt(PlaceOf(Slot)));
    EXPECT_EQ(Machine.Ran(Won), 1);
}

TEST(Level_4_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_4_MG> machine(File, R"(<Object NameModel="S_MebelShesterni"/>
        <Object NameModel="A_Krutilka_20" Visible="0"/><Object TriangleModel="TM_Krutilka_13"/>)");
    machine.StartWith(Active);
    machine.Click(L"TM_Krutilka_13");
    machine.Step(1.1f);
    machine.Run(L"a_skip");
    machine.Step(1);
    EXPECT_TRUE(machine.Shows(L"A_Krutilka_20"));
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B4_MG"));
}

// ---- Its script, in the whole program

using TollMachine = CPacedPlaceTest;

TEST_P(TollMachine, OpensTheGate)
{
    ASSERT_TRUE(BeginIn(L"Back_4.xml"));
    GiveItem(L"B1Penny");
    ASSERT_TRUE(PlayUntil([] { return IsIn(L"Back_4.xml") && !GetView()->IsObjectVisible(L"S_Gate"); }, GetParam()));
    EXPECT_EQ(ValueOf(L"portal", L"B4B6"), ZoneActive);
    EXPECT_EQ(ValueOf(L"hog", L"B4MG"), ZoneDone);
    EXPECT_EQ(std::ranges::count(TempPlayer.Achievements, 12), GetParam() == EPace::Patient);
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, TollMachine, testing::Values(EPace::Patient, EPace::Hurried));

}
