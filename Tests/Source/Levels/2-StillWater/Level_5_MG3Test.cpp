#include "Levels/2-StillWater/Level_5_MG3.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

#include <cmath>

using kvtmath::Vec3;
using testing::ElementsAre;
using enum ShutterPanels::EAxis;
using enum ShutterPanels::ESpeed;

namespace {

// ---- The rules

ShutterPanels MakeWholePicture()
{
    std::array<ShutterPanels::SBox, ShutterPanels::Count> outlines;
    for (int i = 0; i < ShutterPanels::Count; i++)
    {
        const float x = float(i % 3 - 1) * 120, z = float(1 - i / 3) * 90;
        outlines[i] = {{x - 57, z - 42}, {x + 57, z + 42}};
    }
    return {{{-260, -215}, {260, 215}}, outlines};
}

TEST(ShutterPanels, RowsSlideAtTheirOwnSpeedsInWholeSteps)
{
    ShutterPanels panels = MakeWholePicture();
    EXPECT_EQ(panels.Push(X, 2.5f), 3);
    EXPECT_EQ(panels.Push(Z, -0.4f), -0.4f);
    for (const auto& [block, factor] : {std::pair{1, 1.3f}, {4, 0.8f}, {7, 0.2f}})
    {
        EXPECT_NEAR(panels.GetShift(block).x, 3 * factor, 0.01f);
        EXPECT_NEAR(panels.GetShift(block).z, -0.4f * factor, 0.01f);
    }
}

TEST(ShutterPanels, TheFrameStopsARowAndItsBlocksStopEachOther)
{
    ShutterPanels panels = MakeWholePicture();
    panels.Push(X, 200);
    EXPECT_NEAR(panels.GetShift(2).x, 79, 1.3f);
    EXPECT_NEAR(panels.GetShift(1).x - panels.GetShift(2).x, 8, 1.3f) << "The gap between them has closed";
    EXPECT_NEAR(panels.GetShift(8).x, 40, 0.1f) << "The slow row goes on";
}

TEST(ShutterPanels, WhatIsLetGoWithinFourUnitsOfItsPlaceLiesExactlyThereAndTakesTheSlowerSpeed)
{
    ShutterPanels panels = MakeWholePicture();
    panels.Push(X, 9); // the upper row is 4.5 ahead of the middle one, and that 5.4 ahead of the lowest
    panels.JoinBlocks();
    EXPECT_THAT(panels.GetGroups()[Medium], ElementsAre(3, 4, 5));
    panels.Push(X, -1);
    panels.JoinBlocks();
    EXPECT_THAT(panels.GetGroups()[Medium], ElementsAre(3, 4, 5, 0, 1, 2));
    EXPECT_EQ(panels.GetShift(0), panels.GetShift(3));
    EXPECT_FALSE(panels.IsSolved());

    const float before = panels.GetShift(7).x;
    panels.Push(X, -5);
    EXPECT_NEAR(panels.GetShift(7).x, before - 1, 0.01f);
    panels.JoinBlocks();
    EXPECT_EQ(panels.GetGroups()[Slow].size(), 9u);
    EXPECT_TRUE(panels.IsSolved());
}

// ---- The class over its own drawing

constexpr auto File = L"Back_5_MG3.xml", Active = L"active_mg_b5_mg3", Won = L"a_fin_anim_b5_mg3";

struct Level_5_MG3 : testing::Test
{
    SceneBench<CLevel_5_MG3> Shutter{File};

    Level_5_MG3() { Shutter.StartWith(Active); }

    std::vector<Vec3> PlacesOf(const wchar_t* pattern)
    {
        Shutter.Step(0.02f);
        std::vector<Vec3> places;
        for (int number = 1; number <= ShutterPanels::Count; number++)
        {
            places.push_back(Shutter.Hand().PivotOf(kvt::Format(pattern, number)));
        }
        return places;
    }
};

TEST_F(Level_5_MG3, ItsSolutionWinsOnceAtEveryVisit)
{
    for (const int visit : {1, 2})
    {
        EXPECT_TRUE(Shutter.Shows(L"S_Block5"));
        Shutter.Solve();
        Shutter.Step(0.6f);
        Shutter.Hand().DragBy(L"T_MGDisk_gor", {50, 0, 0});
        EXPECT_EQ(Shutter.Ran(Won), visit);
        EXPECT_TRUE(Shutter.Shows(L"S_BlockFin5"));
        Shutter.Leave();
        Shutter.Start();
    }
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B5_MG3"));
    EXPECT_EQ(Shutter.CountProblems(), 0);
}

// Else nobody would know that there are three rows.
TEST_F(Level_5_MG3, AtTheStartEveryRowCanBeSeen)
{
    const std::vector<Vec3> places = PlacesOf(L"S_Block%d");
    EXPECT_NEAR(places[5].z, places[2].z, 1) << "Yellow and red hang at the upper edge";
    EXPECT_GT(places[5].x, places[2].x + 30);
    EXPECT_LT(places[8].z, places[5].z - 45);
}

// The outlines in the drawing decide this: with gaps or steps between them the frame deforms a row, and only part
// sticks.
TEST_F(Level_5_MG3, TheWholeRedRowSticksWhenItIsLetGoALittleOff)
{
    CHand hand = Shutter.Hand();
    hand.DragBy(L"T_MGDisk_vert", {0, 0, -300}); // to the lower edge
    hand.DragBy(L"T_MGDisk_vert", {0, 0, 66});
    hand.DragBy(L"T_MGDisk_gor", {151, 0, 0});
    const std::vector<Vec3> places = PlacesOf(L"S_Block%d");
    for (const int red : {3, 4, 5})
    {
        EXPECT_LT(kvtmath::Distance2D(places[red], places[red + 3] + Vec3{0, 0, 90}), 0.5f) << red;
    }
}

// Nobody pulls quite straight, and a wheel asks to be taken at its rim.
TEST_F(Level_5_MG3, ThePanelsFollowTheHandWhereverItHoldsAWheel)
{
    constexpr float radius = 50, along = 60, aside = 50; // 40 degrees aside
    const Vec3 pulls[] = {{along, 0, aside}, {-along, 0, aside}, {aside, 0, along}, {aside, 0, -along}};
    for (const Vec3& pull : pulls)
    {
        const bool alongX = std::abs(pull.x) == along;
        const wchar_t* wheel = alongX ? L"T_MGDisk_gor" : L"T_MGDisk_vert";
        const Vec3 hub = Shutter.Hand().PivotOf(wheel);
        for (const Vec3& rim : {Vec3{radius, 0, 0}, {-radius, 0, 0}, {0, 0, radius}, {0, 0, -radius}})
        {
            Shutter.Run(L"a_reload_minigame");
            const std::vector<Vec3> start = PlacesOf(L"S_Block%d");
            Shutter.Hand().DragBy(hub + rim, pull, 30);
            const Vec3 way = PlacesOf(L"S_Block%d")[6] - start[6]; // blue, the slow ones
            EXPECT_NEAR(way.x, alongX ? pull.x / 5 : 0, 1);
            EXPECT_NEAR(way.z, alongX ? 0 : pull.z / 5, 1);
        }
    }
}

TEST_F(Level_5_MG3, ASlowHandMovesThePanelsAsFarAsAQuickOne)
{
    const std::vector<Vec3> start = PlacesOf(L"S_Block%d");
    Shutter.Hand().DragBy(L"T_MGDisk_vert", {0, 0, -40}, 1);
    Shutter.Hand().DragBy(L"T_MGDisk_vert", {0, 0, 40}, 90);
    const std::vector<Vec3> back = PlacesOf(L"S_Block%d");
    for (int i = 0; i < ShutterPanels::Count; i++)
    {
        EXPECT_LT(kvtmath::Distance2D(start[i], back[i]), 2) << i;
    }
}

TEST_F(Level_5_MG3, AResetGivesTheStartAgain)
{
    const std::vector<Vec3> start = PlacesOf(L"S_Block%d");
    Shutter.Hand().DragBy(L"T_MGDisk_vert", {0, 0, -100});
    EXPECT_NE(PlacesOf(L"S_Block%d"), start);
    Shutter.Run(L"a_reload_minigame");
    EXPECT_EQ(PlacesOf(L"S_Block%d"), start);
}

TEST_F(Level_5_MG3, ASkipDuringADragLeavesTheWinToTheScriptAndIsForgottenAtTheNextVisit)
{
    CHand hand = Shutter.Hand();
    hand.MoveTo(L"T_MGDisk_gor");
    hand.Press();
    Shutter.Run(L"a_skip");
    hand.MoveTo({200, -150}, 10);
    Shutter.Run(L"a_reload_minigame");
    hand.Release();
    Shutter.Step(0.5f);
    EXPECT_TRUE(Shutter.Shows(L"S_BlockFin1"));
    EXPECT_EQ(Shutter.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B5_MG3"));

    Shutter.Leave();
    Shutter.Start();
    Shutter.Solve();
    Shutter.Step(0.1f);
    EXPECT_EQ(Shutter.Ran(Won), 1);
}

TEST(Level_5_MG3Damaged, WithoutOutlinesAndMostModelsItCanBeSkipped)
{
    DamagedBench<CLevel_5_MG3> shutter(File, R"(<Object NameModel="Back_____1"/><Object NameModel="D_List_01"/>
        <Object NameModel="S_BlockFin2" Visible="0"/><Object TriangleModel="T_MGDisk_gor"/>)");
    shutter.StartWith(Active);
    shutter.Hand().DragBy(L"T_MGDisk_gor", {50, 0, 0});
    EXPECT_EQ(shutter.Ran(Won), 0);
    shutter.Run(L"a_skip");
    shutter.Step(0.6f);
    EXPECT_TRUE(shutter.Shows(L"S_BlockFin2"));
}

}
