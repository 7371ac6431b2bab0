#include "Levels/4-StormOnLoan/Level_19_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

namespace {

constexpr auto File = L"Back_19_MG.xml", InWork = L"B19_MG_in_work", Won = L"B19_MG_complete";
constexpr auto Left = L"T_TarelkaL", Right = L"T_TarelkaR", Three = L"T_Girja3", Eight = L"T_Girja8";
constexpr auto Five = L"T_Piala5_stol", VioletJar = L"T_Banka_Sinij", Pouring = L"B19MG_Zasypaem_poroshok";
constexpr auto SmallWeight = L"S_Girja3_02", LargeWeight = L"S_Girja8_02"; // on a pan
constexpr auto FullFiveAtHome = L"A_Sinij_stol", EmptyVioletJar = L"S_Banka_Sinij_02";

struct Level_19_MG : testing::Test
{
    SceneBench<CLevel_19_MG> Balance{File};

    Level_19_MG() { Balance.StartWith(InWork); }

    void Move(const CHand::SSpot& from, const CHand::SSpot& to, float pause = 0.5f)
    {
        Balance.Drag(from, to, 3);
        Balance.Step(pause);
    }
    void WeighFive()
    {
        Move(Five, Left);
        Move(Three, Left);
        Move(Eight, Right);
    }
    bool IsHome(const wchar_t* model, const wchar_t* mesh)
    {
        return Balance.Shows(model) &&
               kvtmath::Distance2D(Balance.Hand().PivotOf(model), Balance.Hand().PivotOf(mesh)) < 0.5f;
    }
};

TEST_F(Level_19_MG, ItsSolutionWinsOnceAlsoWithACupFromAnEarlierVisit)
{
    WeighFive();
    Move(VioletJar, Left, 2.5f);
    Balance.Leave();
    Balance.Start();
    EXPECT_TRUE(Balance.Shows(FullFiveAtHome));
    EXPECT_TRUE(Balance.Shows(EmptyVioletJar));

    Balance.Solve();
    Balance.Step(1);
    EXPECT_EQ(Balance.Played(Pouring), 5);
    EXPECT_EQ(Balance.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, testing::ElementsAre(L"B19_MG"));
    EXPECT_EQ(Balance.CountProblems(), 0);
}

TEST_F(Level_19_MG, OnlyTheRightJarPoursAndOnlyOnItsCupsPanWhileTheWeightIsRight)
{
    WeighFive();
    Move(L"T_Banka_Red", Left);
    Move(VioletJar, Right);
    Move(SmallWeight, {0, 0});
    Move(VioletJar, Left);
    EXPECT_EQ(Balance.Played(Pouring), 0);
    EXPECT_EQ(Balance.Ran(L"a_corked_B19MG"), 2) << "She is told why";
    EXPECT_TRUE(IsHome(L"S_Girja3_01", Three));
    EXPECT_TRUE(IsHome(L"S_Banka_Sinij_01", VioletJar));
}

// The front of a cup is what she sees of it, and mostly where she presses.
TEST_F(Level_19_MG, WhatSheTouchesOnAPanComesWhateverWasPutThereLast)
{
    for (const wchar_t* pan : {Left, Right})
    {
        Move(Five, pan);
        Move(Three, pan);
        Move(L"S_Piala5_meb", {0, 0});
        EXPECT_TRUE(IsHome(L"A_Piala5_stol", Five));
        EXPECT_TRUE(Balance.Shows(SmallWeight));

        Move(Balance.PlaceOf(pan) + kvtmath::Vec3{70, 0, 0}, {0, 0}); // the bare dish
        EXPECT_TRUE(Balance.Shows(SmallWeight));
        Move(SmallWeight, {0, 0});
        EXPECT_TRUE(IsHome(L"S_Girja3_01", Three));
    }
}

TEST_F(Level_19_MG, AClickPoursTheJarAndTheCupStaysUntilItIsFull)
{
    Balance.Drag(Five, Left, 3); // she waits for no flight
    Balance.Drag(Three, Left, 3);
    Balance.Drag(Eight, Right, 3);
    Balance.Step(0.4f);
    Balance.Click(VioletJar);
    Balance.Step(0.5f);
    Balance.Hand().ClickAtOnce(L"S_Piala5_meb");
    Balance.Hover({0, 0});
    EXPECT_FALSE(IsHome(EmptyVioletJar, VioletJar));
    Move(L"S_Piala5_meb", {0, 0});
    EXPECT_EQ(Balance.Played(Pouring), 1);
    EXPECT_TRUE(Balance.Shows(FullFiveAtHome));
    EXPECT_TRUE(IsHome(EmptyVioletJar, VioletJar));
}

TEST_F(Level_19_MG, AWeightThatIsHeldOverThePansRimFallsIntoIt)
{
    const kvtmath::Vec3 rim = Balance.PlaceOf(Right) + kvtmath::Vec3{0, 0, -50};
    Move(Eight, rim);
    EXPECT_EQ(Balance.Played(L"B19MG_Giryu_na_vesy"), 1);
}

TEST_F(Level_19_MG, AWeightThatStillFliesHomeIsAtOnceInTheHandThatReachesForIt)
{
    Move(Three, {0, 150}, 0);
    CHand hand = Balance.Hand();
    hand.MoveTo(Three);
    hand.Press();
    hand.MoveTo({0, 100}, 5);
    EXPECT_LT(kvtmath::Distance2D(hand.PivotOf(SmallWeight), {0, 0, 100}), 50);
}

TEST_F(Level_19_MG, AClickedCupFollowsToThePanAndASecondEmptyOneIsRefused)
{
    Balance.Click(Five);
    Balance.Click(Right);
    Balance.Step(0.5f);
    Move(L"T_Piala2_stol", Left);
    EXPECT_EQ(Balance.Played(L"B19MG_Chashku_na_vesy"), 1);
    EXPECT_EQ(Balance.Ran(L"a_second_cup_B19MG"), 1) << "She is told why";
    EXPECT_TRUE(Balance.Shows(L"S_Piala5"));
    EXPECT_TRUE(IsHome(L"A_Piala2_stol", L"T_Piala2_stol"));
}

TEST_F(Level_19_MG, NoLoadHidesAnotherOnItsPan)
{
    WeighFive();
    Move(VioletJar, Left, 2.5f);
    Move(LargeWeight, Left);
    Move(L"T_Piala2_stol", Left);
    const wchar_t* loads[] = {L"S_Piala5", SmallWeight, LargeWeight, L"S_Piala2"};
    for (size_t i = 0; i < std::size(loads); i++)
    {
        ASSERT_TRUE(Balance.Shows(loads[i]));
        for (size_t j = 0; j < i; j++)
        {
            const kvtmath::Vec3 apart = Balance.Hand().PivotOf(loads[i]) - Balance.Hand().PivotOf(loads[j]);
            EXPECT_TRUE(std::abs(apart.x) > 70 || std::abs(apart.z) > 40) << i << " and " << j;
        }
    }
}

TEST_F(Level_19_MG, TheHeavierPanSinksButNotPastTheStop)
{
    const float level = Balance.PlaceOf(Left).z;
    Move(Eight, Left, 0);
    for (int i = 0; i < 40; i++)
    {
        Balance.Step(0.1f);
        ASSERT_LE(Balance->GetStaticObject(L"S_Vesi")->GetAngleAxisY(), 0.0801f);
    }
    EXPECT_LT(Balance.PlaceOf(Left).z, level - 15);
}

TEST_F(Level_19_MG, TheStoryMayBeginItLaterAndStopItForAWhile)
{
    Balance.Leave();
    Balance.StartWith(InWork, 0);
    EXPECT_FALSE(Balance.Shows(L"S_Girja3_01"));
    Balance.Run(L"B19_MG_start");
    Balance.Run(L"B19_MG_pause_ON");
    Move(Three, Left);
    EXPECT_FALSE(Balance.Shows(SmallWeight));
    Balance.Run(L"B19_MG_pause_OFF");
    Move(Three, Left);
    EXPECT_TRUE(Balance.Shows(SmallWeight));
}

TEST_F(Level_19_MG, AResetEmptiesTheCupsAndCallsBackWhatIsInTheAir)
{
    WeighFive();
    Move(VioletJar, Left, 2.5f);
    Move(L"T_Piala7_stol", Right, 0);
    Balance.Run(L"a_reload_minigame");
    Balance.Step(0.5f);
    EXPECT_TRUE(IsHome(L"A_Piala7_stol", L"T_Piala7_stol"));
    WeighFive();
    Move(VioletJar, Left);
    EXPECT_EQ(Balance.Played(Pouring), 2);

    Balance.Leave(); // in the middle of that pour
    Balance.Start();
    EXPECT_FALSE(Balance.Shows(FullFiveAtHome));
}

TEST_F(Level_19_MG, WhoLeavesWhileTheLastPiecesFlyHomeWinsOnComingBack)
{
    WeighFive();
    Balance.Run(L"B19_MG_skip");
    Balance.Set(InWork, 0); // a start cuts the flights short, as her leaving does
    Balance.Run(L"a_back_start");
    Balance.Leave();
    ASSERT_EQ(Balance.Ran(Won), 0);
    Balance.StartWith(InWork);
    Balance.Step(1);
    EXPECT_EQ(Balance.Ran(Won), 1);
}

TEST(Level_19_MGDamaged, WithoutItsModelsAndSparksAPourStillEnds)
{
    DamagedBench<CLevel_19_MG> balance(File, R"(<Object NameModel="A_EffectSvecha"/>
        <Object NameModel="S_Banka_Sinij_02" Visible="0"/><Object TriangleModel="T_Banka_Sinij"/>
        <Object TriangleModel="T_Piala5_stol"/><Object TriangleModel="T_Girja3"/><Object TriangleModel="T_Girja8"/>
        <Object TriangleModel="T_TarelkaL"/><Object TriangleModel="T_TarelkaR"/>)");
    balance.StartWith(InWork);
    for (const auto& [piece, pan] : {std::pair{Five, Left}, {Three, Left}, {Eight, Right}, {VioletJar, Left}})
    {
        balance.Drag(piece, pan);
        balance.Step(2);
    }
    EXPECT_TRUE(balance.Shows(EmptyVioletJar));
}

}
