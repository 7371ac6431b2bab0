// The Weather Loft: Squall's grumbling, and its three close-ups in the whole program.

#include "Levels/4-StormOnLoan/Level_31.h"

#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "GameState.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/DialogManager.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Loft = L"Back_31.xml", Tea = L"B31ZeljeUmirotvorenije", Speaking = L"govorit_zeidan_B31";

struct Level_31 : testing::Test
{
    SceneBench<CLevel_31> Room{Loft};

    int CountLines()
    {
        int lines = 0;
        for (int line = 1; line <= 7; line++)
        {
            lines += Room.Ran(kvt::Format(L"a_speak_%d_B31", line).c_str());
        }
        return lines;
    }
};

using WeatherLoft = CPacedPlaceTest;

struct LitWeatherLoft : CPlaceTest // and he has told her what he is afraid of
{
    bool Enter()
    {
        const bool begun = BeginEpisode(*Game, L"0");
        for (const auto* done : {L"B31Met", L"B34Lit", L"squall_2"})
        {
            EndZone(L"find", done);
        }
        OpenZone(L"hint", L"B31Cupboard");
        OpenZone(L"push", Tea);
        return begun && JumpTo(*Game, Loft);
    }
};

}

TEST_F(Level_31, SquallSpeaksAtOnceAndThenAfterEachPauseButNeverOverHimself)
{
    Room.StartWith(Speaking);
    Room.Step(10);
    EXPECT_EQ(CountLines(), 1);
    Room.Set(Speaking, ZoneDone);
    Room.Step(4.9f);
    EXPECT_EQ(CountLines(), 1);
    Room.Step(4.3f);
    EXPECT_EQ(CountLines(), 2);
}

TEST_F(Level_31, TheTeaSilencesHimForGood)
{
    Room.Start();
    Room.Set(L"push", Tea, ZoneDone);
    Room.Step(10);
    Room.Leave();
    Room.Start();
    EXPECT_EQ(CountLines(), 1);
}

TEST_P(WeatherLoft, OnceTheCandlesBurnTheHintsLeadToBothWeightsAndTheBottle)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    EndZone(L"find", L"B31Met");
    EndZone(L"find", L"B34Lit");
    ASSERT_TRUE(JumpTo(*Game, Loft));
    const auto hasHeardHim = [] { return ValueOf(L"find", L"squall_2") == ZoneDone; };
    ASSERT_TRUE(PlayUntil(hasHeardHim, GetParam()));
    EndZone(L"hog", L"B31Tree");

    const auto holds = [](const wchar_t* item) { return TempPlayer.GetPredmetCount(item) == 1; };
    EXPECT_TRUE(PlayUntil([&] { return holds(L"B32Silver") && holds(L"B34Gold") && holds(L"B27Bottle"); }, GetParam()));
}

TEST_F(LitWeatherLoft, TheRainGaugeCanBeReadFromNearForAWhileAndAgain)
{
    ASSERT_TRUE(Enter());
    CStoryPlayer player(*Game, EPace::Patient);
    for (int look = 1; look <= 2; look++)
    {
        SCOPED_TRACE(look);
        ASSERT_TRUE(player.WaitForHerTurn() && player.ClickMesh(L"TT_Gauge"));
        Game->Run(2);
        EXPECT_TRUE(GetView()->IsObjectVisible(L"S_GaugeNear"));
        Game->Run(7);
        EXPECT_FALSE(GetView()->IsObjectVisible(L"S_GaugeNear"));
    }
}

TEST_F(LitWeatherLoft, TheBarometerWallOpensForWhoeverHasReadTheFlagsFromAfar)
{
    ASSERT_TRUE(Enter());
    OpenZone(L"region", L"B31Wall");
    OpenZone(L"mouse", L"B31Cock");
    ASSERT_TRUE(JumpTo(*Game, L"Back_27_reg_2.xml"));
    Hand().ClickEach(L"T_Kubik_%.2d", {4, 8, 28, 43}, 0.1f);
    EXPECT_TRUE(Game->WaitFor([] { return TempPlayer.HasPredmet(L"B27Bottle"); }, 9));
    EXPECT_EQ(ValueOf(L"mouse", L"B31Cock"), ZoneDone) << "or the hints would still lead to the flags";
}

TEST_F(LitWeatherLoft, WhatSquallAnswersOutlastsTheGrumbleThatHeWasAt)
{
    ASSERT_TRUE(Enter());
    Game->Run(3);
    ASSERT_TRUE(g_pHelpMessageWindow->GetVisible()); // he grumbles as she comes in
    Hand().Click(L"TFP_B31ZeljeUmirotvorenije");
    Game->Run(5);
    EXPECT_TRUE(g_pHelpMessageWindow->Says(L"t_squall_fears"));
    EXPECT_TRUE(Game->WaitFor([] { return !g_pHelpMessageWindow->GetVisible(); }, 9)) << "once it can have been read";
}

TEST_F(LitWeatherLoft, SquallWaitsWithHisGrumblingUntilHerRemarkHasBeenRead)
{
    ASSERT_TRUE(Enter());
    const auto speaks = [] { return g_pDialogManager->GetBox() != kvtmath::AABBox3(); };
    for (int look = 1; look <= 12; look++)
    {
        SCOPED_TRACE(look);
        Hand().Click(L"TT_Candles");
        Game->Run(0.5f);
        ASSERT_TRUE(speaks());
        while (speaks())
        {
            Game->Run(0.1f);
            ASSERT_FALSE(g_pHelpMessageWindow->GetVisible());
        }
    }
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, WeatherLoft, testing::Values(EPace::Patient, EPace::Hurried));
