#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"

#include <gtest/gtest.h>

// The scripts of locker, winch, chart table and compass, in the whole program.

namespace {

struct BoatsGear : CPacedPlaceTest
{
    static bool IsFittedOut()
    {
        return IsIn(L"Back_11.xml") && GetView()->IsObjectVisible(L"S_Winch") &&
               GetView()->IsObjectVisible(L"S_Needle") && ValueOf(L"find", L"B11Course") == ZoneDone;
    }
};

TEST_P(BoatsGear, HintsLeadThroughAllFourAndLeaveNothingOver)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    CurrentLogic().SetLogicValue(L"find", L"porters_3", ZoneDone); // their talk would give the hints other work
    for (const wchar_t* door : {L"B11Locker", L"B11Table", L"B11Binnacle"})
    {
        OpenZone(L"region", door);
    }
    OpenZone(L"mouse", L"B11Flags");
    OpenZone(L"hint", L"B11Binnacle");
    OpenZone(L"push", L"B22Parts");
    OpenZone(L"push", L"B10Chart");
    ASSERT_TRUE(JumpTo(*Game, L"Back_11.xml"));
    GiveItem(L"B10Chart");

    ASSERT_TRUE(PlayUntil(IsFittedOut, GetParam()));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B22Parts") || TempPlayer.HasPredmet(L"B10Chart"));
    for (const wchar_t* door : {L"B11Locker", L"B11Table", L"B11Binnacle"})
    {
        EXPECT_EQ(ValueOf(L"region", door), ZoneDone);
    }
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, BoatsGear, testing::Values(EPace::Patient, EPace::Hurried));

using Winch = CPlaceTest;

TEST_F(Winch, TurnsWhenSheHasPulledItsLeverAndThenSheIsBackInTheShed)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    OpenZone(L"hog", L"B11Winch");
    ASSERT_TRUE(JumpTo(*Game, L"Back_14_MG.xml"));
    Game->Run(1);
    GetView()->RunAction(L"a_skip");
    Game->Run(2);
    ASSERT_TRUE(GetView()->IsObjectVisible(L"S_Done"));
    Hand().Click(L"TM_B11TryWinch");
    Game->Run(0.5f);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Turns01") && !GetView()->IsObjectVisible(L"S_Done"));
    Game->Run(6);
    EXPECT_NE(g_pDialogManager->GetBox(), kvtmath::AABBox3()) << "Her last words are still to be read";
    EXPECT_TRUE(Game->WaitFor([] { return IsIn(L"Back_11.xml"); }));
}

using ChartTable = CPlaceTest;

TEST_F(ChartTable, EachTimeTheTrailReachesTheLighthouseTheShortWaySheSaysWhatItLacks)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    OpenZone(L"region", L"B11Table");
    OpenZone(L"mouse", L"B9KartaSMetkoOpen");
    OpenZone(L"find", L"active_minigame_b9_mg_reg_1");
    ASSERT_TRUE(JumpTo(*Game, L"Back_9_reg_1.xml"));
    const auto speaks = [] { return g_pDialogManager->GetBox() != kvtmath::AABBox3(); };
    for (const wchar_t* piece : {L"TM_Krutilka_03", L"TM_Krutilka_02", L"TM_Krutilka_02"})
    {
        Game->Run(12); // whatever was said has gone
        ASSERT_FALSE(speaks());
        Hand().Click(piece);
        Game->Run(2);
        EXPECT_TRUE(speaks());
    }
}

}
