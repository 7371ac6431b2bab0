// The Firework Shed and the candles in the whole program: their scripts, played by the hints.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Shed = L"Back_16_Hog.xml";

struct FireworkShed : CPacedPlaceTest
{
    void SetUp() override { ASSERT_TRUE(BeginEpisode(*Game, L"0")); }
    void PlayFor(const wchar_t* item)
    {
        const auto isGiven = [&] { return TempPlayer.HasPredmet(item); };
        ASSERT_TRUE(PlayUntil(isGiven, GetParam()));
        Game->Run(4);
        EXPECT_EQ(TempPlayer.GetPredmetCount(item), 1);
    }
};

}

TEST_P(FireworkShed, GivesCaseAndFuseAndOnlyLaterTheCandles)
{
    OpenZone(L"hog", L"B16Hog");
    ASSERT_TRUE(JumpTo(*Game, Shed));
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.WaitForHerTurn() && player.ClickMesh(L"TT_NoSnail"));
    Game->Run(2);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Smoke")) << "That costs her a moment";
    PlayFor(L"B16Case");
    Restart();
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_TubLamp") && GetView()->IsObjectVisible(L"S_FrameLamp"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_ColdFlame"));
    PlayFor(L"B17Fuse");
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B16Paste"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"HK_H16Candles_01"));

    EndZone(L"find", L"B31Met");
    OpenZone(L"find", L"H16Night"); // since the bang
    OpenZone(L"hog", L"B16Hog");
    Restart();
    ASSERT_TRUE(JumpTo(*Game, Shed));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"HK_H16Candles_01"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"HK_H16Shed_01"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_TubLamp") || GetView()->IsObjectVisible(L"S_FrameLamp"));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Night"));

    ASSERT_TRUE(player.WaitForHerTurn() && player.ClickMesh(L"TT_Fizz1"));
    Game->Run(2);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Fizz1")) << "It was no candle";
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Fizz2"));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Smoke"));
    Game->Run(5);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Smoke"));
    PlayFor(L"B16Candles");
    EXPECT_EQ(ValueOf(L"hog", L"B16Hog"), ZoneDone);
    ASSERT_TRUE(JumpTo(*Game, Shed));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Night")) << "She has lit the lamp again";
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_ColdFlame")) << "The flask's flame, once awake, stays up";
    EXPECT_EQ(ValueOf(L"region", L"H16Frame"), ZoneActive) << "A fidget is left there";
    EndZone(L"morph", L"B17_reg_4");
    ASSERT_TRUE(JumpTo(*Game, Shed, true));
    EXPECT_EQ(ValueOf(L"region", L"H16Frame"), ZoneDone);
}

TEST_P(FireworkShed, ItsCandlesTurnTheClawIntoASickle)
{
    OpenZone(L"hog", L"B31Dark");
    ASSERT_TRUE(JumpTo(*Game, L"Back_34_MG.xml"));
    PlayFor(L"B34Sickle");
    EXPECT_EQ(GetView()->GetName(), L"Back_31.xml");
    EXPECT_EQ(ValueOf(L"find", L"B34Lit"), ZoneDone);
}

using FuseFrame = CPlaceTest;

TEST_F(FuseFrame, CutOffTooSoonItBurnsDownAndIsTurnedAgain)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    OpenZone(L"region", L"H16Frame");
    OpenZone(L"mouse", L"B17Crank1");
    ASSERT_TRUE(JumpTo(*Game, L"Back_17_reg_4.xml"));
    CStoryPlayer player(*Game, EPace::Patient);
    for (const wchar_t* turn : {L"TM_B17Crank1", L"TM_B17Crank2"})
    {
        ASSERT_TRUE(player.WaitForHerTurn() && player.ClickMesh(turn));
        Game->Run(1);
    }
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Blue3"));

    ASSERT_TRUE(player.ClickMesh(L"TT_Scissors"));
    Game->Run(3);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Blue3"));
    EXPECT_EQ(ValueOf(L"mouse", L"B17Crank1"), ZoneActive);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B17Fuse"));
    EXPECT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B17Fuse"); }));
}

using FireworkShedOnTheWalk = CPlaceTest;

TEST_F(FireworkShedOnTheWalk, AsksForNoCandles)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    g_pLogic->GetEpisod()->RunAction(L"a_walk");
    ASSERT_TRUE(JumpTo(*Game, Shed));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"HK_H16Candles_01"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, FireworkShed, testing::Values(EPace::Patient, EPace::Hurried));
