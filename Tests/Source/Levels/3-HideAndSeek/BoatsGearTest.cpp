#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Levels/BaseBack.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

// The scripts of locker, winch, chart table and compass, in the whole program.

namespace {

struct BoatsGear : testing::TestWithParam<EPace>
{
    CTestFolder Home;
    CGameBench Game{Home.Get()};

    static bool IsFittedOut()
    {
        const CBaseBack* view = GetView();
        return view && view->GetName() == L"Back_11.xml" && view->IsObjectVisible(L"S_Winch") &&
               view->IsObjectVisible(L"S_Needle") && CurrentLogic().GetLogicValue(L"find", L"B11Course") == ZoneDone;
    }
};

TEST_P(BoatsGear, HintsLeadThroughAllFourAndLeaveNothingOver)
{
    ASSERT_TRUE(BeginEpisode(Game, L"0"));
    CurrentLogic().SetLogicValue(L"find", L"porters_3", ZoneDone); // their talk would give the hints other work
    for (const wchar_t* door : {L"B11Locker", L"B11Table", L"B11Binnacle"})
    {
        OpenZone(L"region", door);
    }
    OpenZone(L"mouse", L"B11Flags");
    OpenZone(L"hint", L"B11Binnacle");
    OpenZone(L"push", L"B22Parts");
    OpenZone(L"push", L"B10Chart");
    ASSERT_TRUE(JumpTo(Game, L"Back_11.xml"));
    GiveItem(L"B10Chart");

    ASSERT_EQ(CStoryPlayer(Game, GetParam()).PlayUntil(IsFittedOut), CStoryPlayer::EEnd::Arrived);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B22Parts") || TempPlayer.HasPredmet(L"B10Chart"));
    for (const wchar_t* door : {L"B11Locker", L"B11Table", L"B11Binnacle"})
    {
        EXPECT_EQ(CurrentLogic().GetLogicValue(L"region", door), ZoneDone);
    }
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, BoatsGear, testing::Values(EPace::Patient, EPace::Hurried));

}
