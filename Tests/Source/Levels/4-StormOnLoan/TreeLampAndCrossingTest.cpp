// Their scripts, in the whole program and by the hints.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

namespace {

using TreeLampAndCrossing = CPacedPlaceTest;

TEST_P(TreeLampAndCrossing, TheSleepwortIsCutAndDried)
{
    ASSERT_TRUE(BeginIn(L"Back_33_MG.xml"));
    GiveItem(L"B34Sickle");
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B31Dried") && IsIn(L"Back_31.xml"); }, GetParam()));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B31Dried"), 1);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B34Sickle") || TempPlayer.HasPredmet(L"B33Sleepwort"));
}

TEST_P(TreeLampAndCrossing, TheBottledWindTakesHerAcross)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    CurrentLogic().SetLogicValue(L"find", L"porters_3", ZoneDone);
    CurrentLogic().SetLogicValue(L"find", L"B11Afloat", ZoneDone);
    CurrentLogic().SetLogicValue(L"push", L"B31Wind", 1);
    ASSERT_TRUE(JumpTo(*Game, L"Back_11.xml"));
    GiveItem(L"B31Wind");
    const auto hasLanded = [] { return ValueOf(L"find", L"B15Landed") == ZoneDone; };
    EXPECT_NE(CStoryPlayer(*Game, GetParam()).PlayUntil(hasLanded), CStoryPlayer::EEnd::Failed); // the story may end
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B15_MG2"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, TreeLampAndCrossing, testing::Values(EPace::Patient, EPace::Hurried));

}
