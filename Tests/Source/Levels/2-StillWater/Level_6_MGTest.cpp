#include "Levels/2-StillWater/Level_6_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr auto File = L"Back_6_MG.xml", Won = L"B6_MG_complete";

struct Level_6_MG : testing::Test
{
    SceneBench<CLevel_6_MG> Gorge{File};

    Level_6_MG() { Gorge.StartWith(L"B6_MG_is_active"); }

    static std::wstring Place(int n) { return kvt::Format(L"TM_B6mgPathPlace%.2d", n); }
    static std::wstring Cart(int n) { return kvt::Format(L"T_B6mgTimber%.2dPanel", n); }
    static std::wstring Spot(int n) { return kvt::Format(L"T_B6mgTimber%.2dFind", n); }

    void Move(const CHand::SSpot& from, const CHand::SSpot& to)
    {
        Gorge.Drag(from, to);
        Gorge.Step(1.1f);
    }
    // There, and along it.
    bool Lies(int timber, const std::wstring& mesh)
    {
        const std::wstring name = kvt::Format(L"S_B6mgTimber%.2d", timber);
        return kvtmath::Distance2D(Gorge.Hand().PivotOf(name), Gorge.Hand().PivotOf(mesh)) < 0.5f &&
               kvtmath::Distance2D(Gorge->GetStaticObject(name)->GetDirection3D(),
                                   Gorge->GetTriangleObject(mesh)->GetDirection3D()) < 0.01f;
    }
};

TEST_F(Level_6_MG, ItsSolutionWinsOnceAndThenNothingMoves)
{
    Gorge.Solve();
    Move(Place(1), Cart(1));
    Gorge.Run(L"a_reload_minigame");
    Gorge.Step(1);
    EXPECT_TRUE(Lies(1, Place(1)));
    EXPECT_TRUE(Lies(4, Place(6)));
    EXPECT_FALSE(Gorge.Shows(L"S_PathLine05")) << "the unused gaps go out";
    EXPECT_EQ(Gorge.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B6_MG"));
    EXPECT_EQ(Gorge.CountProblems(), 0);
}

TEST_F(Level_6_MG, WhatIsOutOfReachOrTooShortIsRefused)
{
    Move(Spot(5), Place(1));
    EXPECT_TRUE(Lies(5, Spot(5)));
    Move(Cart(2), Place(3));
    EXPECT_TRUE(Lies(2, Cart(2)));

    Move(Cart(1), Place(1));
    Move(Cart(2), Place(2));
    EXPECT_TRUE(Lies(2, Cart(2)));
    Move(Spot(5), Place(6));
    EXPECT_TRUE(Lies(5, Cart(5))) << "it does not go back to where it was stranded";
}

TEST_F(Level_6_MG, AGapCutsOffWhatLiesBehindItUntilItIsClosedAgain)
{
    Move(Cart(1), Place(1));
    Move(Spot(5), Place(2));
    Move(Cart(2), Place(3));
    EXPECT_TRUE(Gorge.Shows(L"S_PathLine09"));

    Move(Place(2), Place(9));
    Move(Place(3), Cart(2));
    EXPECT_TRUE(Lies(2, Place(3)));
    EXPECT_FALSE(Gorge.Shows(L"S_PathLine09"));

    Move(Place(9), Place(2));
    Move(Cart(3), Place(4));
    EXPECT_TRUE(Lies(3, Place(4)));
    EXPECT_EQ(Gorge.Ran(Won), 0) << "the lamb alone is not enough";
}

TEST_F(Level_6_MG, AClickedTimberIsLaidByTheNextClickAndFillsOnlyThatPlace)
{
    Move(Cart(1), Place(1));
    Gorge.Click(Spot(5));
    Gorge.Click(Place(2));
    Gorge.Click(Place(9));
    Gorge.Step(1);
    EXPECT_TRUE(Lies(5, Place(2)));
}

TEST_F(Level_6_MG, AClickedTimberRisesAtOnceAndTheNextPressLaysItOrPutsItAway)
{
    Move(Cart(1), Place(1));
    Gorge.Click(Spot(5));
    EXPECT_GT(kvtmath::Distance2D(Gorge.Hand().PivotOf(L"S_B6mgTimber05"), Gorge.Hand().PivotOf(Spot(5))), 10);
    Move(Spot(5), Place(2)); // her hand is empty before she drags
    EXPECT_TRUE(Lies(5, Cart(5)));
    Gorge.Click(Cart(5));
    Move(Place(2), Place(9)); // it lies as soon as she presses
    EXPECT_TRUE(Lies(5, Place(2)));

    Gorge.Click(Place(2));
    Gorge.Click(Place(2));
    Gorge.Step(1);
    EXPECT_TRUE(Lies(5, Place(2)));
    Gorge.Click(Cart(2));
    Gorge.Click(Cart(2));
    Gorge.Step(1);
    EXPECT_TRUE(Lies(2, Cart(2)));
    Move(Place(2), Cart(5));
    EXPECT_TRUE(Lies(5, Cart(5))) << "her hand was empty";
}

TEST_F(Level_6_MG, ATappedTimberWaitsWhereItLiesAndGoesToTheSecondTap)
{
    CGlobalMouseGetInstance2()->SetTouch(true);
    Gorge.Click(Cart(1));
    Gorge.Step(0.3f);
    EXPECT_TRUE(Lies(1, Cart(1)));
    Gorge.Click(Place(1));
    Gorge.Step(1);
    EXPECT_TRUE(Lies(1, Place(1)));
}

TEST_F(Level_6_MG, ResetAndSkipEmptyHerHand)
{
    Move(Cart(1), Place(1));
    Gorge.Click(Spot(5));
    Gorge.Run(L"a_reload_minigame");
    Gorge.Hover(Place(1));
    Gorge.Step(1);
    EXPECT_TRUE(Lies(1, Cart(1)));
    EXPECT_TRUE(Lies(5, Spot(5)));

    Gorge.Click(Cart(3));
    Gorge.Run(L"B6_MG_skip");
    Gorge.Run(L"a_reload_minigame");
    Gorge.Step(1);
    EXPECT_TRUE(Lies(3, Place(4)));
    EXPECT_EQ(Gorge.Ran(Won), 1);

    Gorge.Leave();
    Gorge.Start();
    Gorge.Solve();
    EXPECT_EQ(Gorge.Ran(Won), 2) << "a replay begins anew";
}

TEST(Level_6_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_6_MG> gorge(File, R"(<Object NameModel="S_MGPanel"/>
        <Object NameModel="S_B6mgTimber02" Visible="0"/><Object TriangleModel="T_B6mgTimber01Panel"/>
        <Object TriangleModel="TM_B6mgPathPlace01"/>)");
    gorge.Start();
    gorge.Run(L"B6_MG_start"); // does for the value
    gorge.Drag(L"T_B6mgTimber01Panel", L"TM_B6mgPathPlace01");
    gorge.Run(L"B6_MG_skip");
    gorge.Step(1);
    EXPECT_TRUE(gorge.Shows(L"S_B6mgTimber02"));
    EXPECT_EQ(gorge.Ran(Won), 1);
}

}
