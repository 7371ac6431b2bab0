#include "Levels/2-StillWater/Level_2_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using kvtmath::Vec3;

namespace {

constexpr auto File = L"Back_2_MG.xml", Active = L"active_mg_B2", Won = L"B2_MG_complete";
constexpr Vec3 PlaceOf1{0.4f, 0, 248.3f}, PlaceOf8{172, 0, 137.3f}, PlaceOf9{108.8f, 0, 218.2f};
constexpr Vec3 AcrossFrom4{172.8f, 0, 141};

struct Level_2_MG : testing::Test
{
    SceneBench<CLevel_2_MG> Box{File};

    Level_2_MG() { Box.StartWith(Active); }

    static std::wstring MeshOf(int dancer) { return kvt::Format(L"T_Figurka%d", dancer); }
    Vec3 Where(int dancer) { return Box.Hand().PivotOf(kvt::Format(L"S_Figurka%d_01", dancer)); }
    bool IsAt(int dancer, const Vec3& place) { return kvtmath::Distance2D(Where(dancer), place) < 1; }
    void Put(int dancer, const Vec3& place)
    {
        Box.Hand().Put(MeshOf(dancer), place);
        Box.Step(1);
    }
};

TEST_F(Level_2_MG, ItsSolutionWinsOnceAndThenTheyStay)
{
    Box.Solve();
    Put(1, {0, 0, 65});
    Box.Run(L"a_reload_minigame");
    Box.Step(1);
    EXPECT_TRUE(IsAt(1, PlaceOf1));
    EXPECT_EQ(Box.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, testing::ElementsAre(L"B2_MG"));
    EXPECT_EQ(Box.CountProblems(), 0);
}

TEST_F(Level_2_MG, AClickedDancerDropsWhereSheIsShownAndOnlyNearHerPlace)
{
    const Vec3 shelf = Where(1);
    for (const float off : {75, 65})
    {
        Box.Click(shelf);
        Box.Click(PlaceOf1 + Vec3{0, 0, off});
        Box.Step(1);
        EXPECT_TRUE(IsAt(1, off < 70 ? PlaceOf1 : shelf)) << off;
    }
}

TEST_F(Level_2_MG, WhoIsPutOnAPegShakesHerHeadAndIbbyHearsOfIt)
{
    const Vec3 shelf = Where(1), peg{-192, 0, 32};
    const auto lean = [this] { return std::abs(Box->GetStaticObject(L"S_Figurka1_01")->GetAngleAxisY()); };
    for (const int refusals : {1, 2, 3, 4})
    {
        Box.Hand().Put(MeshOf(1), peg);
        float most = 0;
        for (int frame = 0; frame < 10; frame++)
        {
            Box.Step(0.02f);
            most = std::max(most, lean());
        }
        EXPECT_GT(most, 0.1f);
        EXPECT_TRUE(IsAt(1, peg)) << "She does so before she goes";
        Box.Step(1);
        EXPECT_TRUE(IsAt(1, shelf));
        EXPECT_EQ(lean(), 0);
        EXPECT_EQ(Box.Ran(L"a_wrong_minigame_Back_2_MG"), refusals);
    }
}

TEST_F(Level_2_MG, TheNextCanBeTakenWhileOneIsOnHerWay)
{
    Box.Drag(MeshOf(1), PlaceOf1 + Vec3{0, 0, 40});
    Box.Hand().ClickAtOnce(MeshOf(2));
    EXPECT_EQ(Box.Played(L"B2MG_Berem"), 2);
}

TEST_F(Level_2_MG, HandsShineWhileTheyAreHeld)
{
    constexpr auto handOf9 = L"A_ZasvetRukaNorm_01";
    Put(9, PlaceOf9);
    EXPECT_FALSE(Box.Shows(handOf9));
    Put(1, PlaceOf1);
    EXPECT_TRUE(Box.Shows(handOf9));
    Box.Click(MeshOf(1));
    EXPECT_FALSE(Box.Shows(handOf9));
}

TEST_F(Level_2_MG, SheFitsAcrossTheRingUntilAHandClashes)
{
    const Vec3 shelf = Where(8);
    Put(4, AcrossFrom4);
    EXPECT_EQ(Box.Ran(L"a_across_minigame_Back_2_MG"), 1);
    Put(8, PlaceOf8);
    EXPECT_TRUE(IsAt(4, AcrossFrom4));
    EXPECT_TRUE(IsAt(8, shelf));
}

TEST_F(Level_2_MG, AResetEndsTheCarryAndSoundsOnlyWhenOneWasPlaced)
{
    const Vec3 shelf = Where(2);
    Box.Click(MeshOf(2));
    Box.Run(L"a_reload_minigame");
    Box.Hover({0, 65});
    Box.Step(1);
    EXPECT_TRUE(IsAt(2, shelf));
    EXPECT_EQ(Box.Played(L"B2MG_Reset"), 0);

    Put(1, PlaceOf1);
    Box.Run(L"a_reload_minigame");
    Box.Step(1);
    EXPECT_FALSE(IsAt(1, PlaceOf1));
    EXPECT_EQ(Box.Played(L"B2MG_Reset"), 1);
}

TEST_F(Level_2_MG, ASkipWinsFromAnyMuddleAndNoResetStopsIt)
{
    Put(4, AcrossFrom4);
    Put(9, PlaceOf9);
    Box.Click(MeshOf(2));
    Box.Run(L"B2_MG_skip");
    Box.Step(0.1f);
    Box.Run(L"a_reload_minigame");
    Box.Step(1);
    EXPECT_EQ(Box.Ran(Won), 1);
}

TEST(Level_2_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_2_MG> box(File, R"(<Object NameModel="S_Centr"/>
        <Object NameModel="S_Figurka1_01" Visible="0"/><Object TriangleModel="T_Figurka2"/>)");
    box.Start();
    box.Run(L"B2_MG_start"); // does for the value
    box.Click(L"T_Figurka2");
    box.Run(L"a_reload_minigame");
    box.Step(1);
    box.Run(L"B2_MG_skip");
    box.Step(2);
    EXPECT_TRUE(box.Shows(L"S_Figurka1_01"));
    EXPECT_EQ(box.Ran(Won), 1);
}

}
