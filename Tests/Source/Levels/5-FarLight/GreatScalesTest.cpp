#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "Levels/5-FarLight/Level_37.h"
#include "Logic/Logic.h"
#include "Objects/source/Meduza.h"
#include "Players/InfoPlayer.h"
#include "Regions/5-FarLight/Region_37_2.h"
#include "Regions/5-FarLight/Region_37_3.h"
#include "Tavo/Gui/DialogManager.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Arrival = L"a_after_teleport_effect_B37";
constexpr auto StrayOut = L"del_find_B37R2KamenBlack", OakOut = L"del_find_B37Klin2";
constexpr float Sag = 26.13f; // of a pan when the beam is tilted

TEST(GreatScales, FollowTheirLoadsAndAreKept)
{
    TempPlayer = {};
    Balance37 scales{.White = 8, .Black = 7, .Tilt = -1};
    EXPECT_FALSE(scales.Apply(L"del_find_Other"));
    EXPECT_TRUE(scales.Apply(L"DEL_find_B37Klin2"));
    EXPECT_EQ(scales.Tilt, 0);
    scales.Apply(L"del_push_B37KamenBlack5");
    scales.Save();
    Balance37 later;
    later.Load();
    EXPECT_EQ(std::tuple(later.White, later.Black, later.Tilt), std::tuple(7, 12, 1));
    TempPlayer = {};
}

struct Level_37 : testing::Test
{
    SceneBench<CLevel_37> Beach{L"Back_37.xml"};

    void SetUp() override
    {
        Beach.Start();
        Beach.Run(Arrival);
        Beach.Step(1.1f);
    }
    float WhitePan() { return Beach->GetStaticObject(L"S_Chasha1")->GetPosition3D().z - 300; }
};

TEST_F(Level_37, EachChangeOfSidesHasItsSoundAndThePanTakesItsDoorAlong)
{
    EXPECT_EQ(Beach.Played(L"B37_Dvizhenie_vesov4"), 1);
    const struct
    {
        const wchar_t *Event, *Sound;
        float White;
    } steps[] = {{StrayOut, L"B37_Dvizhenie_vesov5", 0},                      // 7 : 7
                 {OakOut, L"B37_Dvizhenie_vesov2", Sag},                      // 6 : 7
                 {L"del_push_B37KamenWhite4", L"B37_Dvizhenie_vesov3", -Sag}, // 10 : 7
                 {L"del_push_B37KamenBlack5", L"B37_Dvizhenie_vesov1", Sag},  // 10 : 12
                 {L"del_find_B37Klin1", L"B37_Dvizhenie_vesov1", Sag},        // 10 : 11, and no new sound
                 {L"del_find_B37R3KamenWhite2", L"B37_Dvizhenie_vesov6", 0}}; // 10 : 10
    for (const auto& step : steps)
    {
        Beach.Run(step.Event);
        Beach.Step(1.1f);
        EXPECT_EQ(Beach.Played(step.Sound), 1);
        EXPECT_NEAR(WhitePan(), step.White, 0.1f);
        EXPECT_NEAR(Beach->GetTriangleObject(L"TR_B37R3")->GetPosition3D().z, -150 - step.White, 0.1f);
    }
    EXPECT_EQ(Beach.Ran(L"a_beam_level_B37"), 2);
    EXPECT_EQ(Beach.CountProblems(), 0);
}

TEST_F(Level_37, TheJellyfishCanBeClickedOnceItHasLeftTheBeachBehind)
{
    const auto* mesh = Beach->GetTriangleObject(L"TT_Jellyfish");
    const auto place = [&] { return Beach->GetPointObject<CMeduza>(L"A_Jelly01")->GetSwimmer(); };
    Beach.Step(42); // it is a rare guest
    EXPECT_LT(place().z, -200);
    EXPECT_LT(mesh->GetPosition3D().z, -1000);
    Beach.Step(10);
    EXPECT_GT(place().z, 0);
    EXPECT_EQ(mesh->GetPosition3D(), place());
}

TEST_F(Level_37, ASecondChangeGoesOnFromWhereTheBeamStands)
{
    Beach.Run(StrayOut);
    Beach.Step(0.5f);
    const float halfWay = WhitePan();
    Beach.Run(OakOut);
    Beach.Step(0.05f);
    EXPECT_NEAR(WhitePan(), halfWay, 4);
    Beach.Step(1);
    EXPECT_NEAR(WhitePan(), Sag, 0.1f);
}

TEST_F(Level_37, LeftWhileTheBeamMovesItStandsByItsLoadsAtEveryReturn)
{
    Beach.Run(StrayOut);
    Beach.Run(OakOut);
    for (int visit = 0; visit < 2; visit++)
    {
        Beach.Leave();
        Beach.Start();
        EXPECT_NEAR(WhitePan(), Sag, 0.1f);
    }
}

// How far the pan stands above its place in the drawing: at the start, and after two things have left the white pan.
template <class Pan> std::pair<float, float> Lifts(const wchar_t* file, const wchar_t* gate, const wchar_t* mesh)
{
    SceneBench<Pan> pan(file);
    Balance37{.White = 8, .Black = 7, .Tilt = 0}.Save(); // the loads hold, whatever tilt was saved
    pan.Start();
    const auto lift = [&] {
        const auto* wedge = pan->GetTriangleObject(mesh);
        return wedge->GetPosition3D().z - wedge->GetSavePosZ();
    };
    pan.Run(L"del_push_B37KamenBlack5"); // not heard: the gate is shut
    pan.Step(1.1f);
    const float first = lift();
    pan.Set(gate, 1);
    pan.Run(StrayOut);
    pan.Step(0.5f);
    pan.Run(OakOut);
    pan.Step(1.1f);
    EXPECT_EQ(pan.CountProblems(), 0);
    return {first, lift()};
}

TEST(RegionPan, OneRisesAsTheOtherSinks)
{
    EXPECT_EQ(Lifts<CRegion_37_2>(L"Back_37_reg_2.xml", L"reg_is_open_b37_r2", L"TF_B37Klin2"), std::pair(-20.f, 20.f));
    EXPECT_EQ(Lifts<CRegion_37_3>(L"Back_37_reg_3.xml", L"reg_is_open_b37_r3", L"TF_B37Klin1"), std::pair(20.f, -20.f));
}

template <class Class> void WeighWithoutModels(const wchar_t* file)
{
    DamagedBench<Class> scene(file, R"(<Object NameModel="S_Chasha1"/>)");
    scene.StartWith(L"reg_is_open_b37_r2");
    scene.Run(StrayOut);
    scene.Step(1.1f);
    EXPECT_TRUE(scene.Shows(L"S_Chasha1"));
}

TEST(GreatScales, MissingModelsCostLogLines)
{
    WeighWithoutModels<CLevel_37>(L"Back_37.xml");
    WeighWithoutModels<CRegion_37_2>(L"Back_37_reg_2.xml");
}

struct FootOfTheLight : CPacedPlaceTest
{};

TEST_P(FootOfTheLight, TheHintsLeadToTenAndTenAcrossARestart)
{
    ASSERT_TRUE(BeginIn(L"Back_37.xml"));
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B37Klin2"); }, GetParam()));
    Restart();
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"portal", L"B37B29") == 1; }, GetParam()));

    Balance37 saved;
    saved.Load();
    EXPECT_EQ(std::pair(saved.White, saved.Black), std::pair(10, 10));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B37KamenWhite4") || TempPlayer.HasPredmet(L"B37KamenBlack5"));
}

struct FootOfTheStair : CPlaceTest
{};

// It is looked at as often as she likes, and keeps what is behind it until that is wanted.
TEST_F(FootOfTheStair, TheScallopStaysShutAlsoWhenTheStairIsDown)
{
    ASSERT_TRUE(BeginIn(L"Back_37.xml"));
    EndZone(L"find", L"B37Level");
    Game->Run(3);
    for (int look = 0; look < 3; look++)
    {
        Hand().Click(L"TT_Niche");
        EXPECT_TRUE(Game->WaitFor([] { return GetView()->IsObjectVisible(L"S_Claw"); }, 1)) << look;
        EXPECT_TRUE(Game->WaitFor([] { return !GetView()->IsObjectVisible(L"S_Claw"); }, 4)) << look;
    }
}

TEST_F(FootOfTheStair, TheKeepersBasketGoesUpFromHereAlsoForWhoHasWalkedDown)
{
    ASSERT_TRUE(BeginIn(L"Back_37.xml"));
    GiveItem(L"B42Basket");
    CStoryPlayer player(*Game, EPace::Patient);
    for (const wchar_t* place : {L"Back_42.xml", L"Back_37.xml", L"Back_42.xml"})
    {
        player.TakeFromPanel(L"B42Basket"); // a click on it, and it stays there
        EXPECT_TRUE(Game->WaitFor([&] { return IsIn(place); }, 5)) << place;
        EXPECT_EQ(TempPlayer.GetCurrentProgress().MapLocation + L".xml", place);
        Game->Run(6);
    }
}

TEST_F(FootOfTheStair, TakesEitherWedgeOnEitherSide)
{
    ASSERT_TRUE(BeginIn(L"Back_37.xml"));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"push", L"B37Klin1") == 1; }));
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.TakeFromPanel(L"B37Klin1") && player.ClickMesh(L"TT_Steps")); // these hold already
    Game->Run(1);
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B37Klin1"));
    ASSERT_TRUE(player.ClickMesh(L"TFP_B37Klin2"));
    EXPECT_TRUE(Game->WaitFor([] { return !TempPlayer.HasPredmet(L"B37Klin1"); }, 2));
    ASSERT_TRUE(player.TakeFromPanel(L"B37Klin2") && player.ClickMesh(L"TFP_B37Klin1"));
    EXPECT_TRUE(Game->WaitFor([] { return !TempPlayer.HasPredmet(L"B37Klin2"); }, 2));
    EXPECT_TRUE(Game->WaitFor([] { return ValueOf(L"portal", L"B37B29") == 1; }, 2));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_IronLeft") && GetView()->IsObjectVisible(L"S_OakRight"));
}

TEST_F(FootOfTheStair, TheBeamFeelsStonesThatSheBringsInHerHand)
{
    ASSERT_TRUE(BeginIn(L"Back_37.xml"));
    ASSERT_TRUE(Game->WaitFor([] { return ValueOf(L"push", L"B37KamenWhite4") == 1; }, 10));
    for (int stone = 0; stone < 4; stone++)
    {
        GiveItem(L"B37KamenWhite4");
    }
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.TakeFromPanel(L"B37KamenWhite4") && player.ClickMesh(L"TR_B37R2"));
    Game->Run(1);
    ASSERT_TRUE(player.ClickMesh(L"TFP_B37KamenWhite4"));
    EXPECT_TRUE(Game->WaitFor([] { return !TempPlayer.HasPredmet(L"B37KamenWhite4"); }, 3));
    Game->Run(2);
    Balance37 saved;
    saved.Load();
    EXPECT_EQ(std::pair(saved.White, saved.Black), std::pair(12, 7));
    EXPECT_EQ(ValueOf(L"push", L"B37KamenWhite4"), ZoneDone);
}

TEST_F(FootOfTheStair, WhatIsSaidOfItStandsAtIt)
{
    ASSERT_TRUE(BeginIn(L"Back_37.xml"));
    EndZone(L"find", L"B37Level");
    Game->Run(12); // all that greets her has gone
    Hand().Click(L"TT_Steps");
    Game->Run(0.2f);
    const kvtmath::AABBox3 words = g_pDialogManager->GetBox();
    const float stair = Hand().OnScreen(L"TT_Steps").x;
    EXPECT_LT(words.min.x, stair);
    EXPECT_GT(words.max.x, stair);
}

INSTANTIATE_TEST_SUITE_P(SolvedOrSkipped, FootOfTheLight, testing::Values(EPace::Patient, EPace::Hurried));

}
