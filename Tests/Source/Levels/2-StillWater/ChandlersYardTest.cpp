#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

// The scripts of the yard's three puzzles, in the whole program.

namespace {

bool IsShown(const std::wstring& place)
{
    return GetView() && GetView()->GetName() == place;
}

TEST(ChandlersYard, HintsLeadThroughCraneShutterAndMothsWhetherSolvedOrSkipped)
{
    for (const EPace pace : {EPace::Patient, EPace::Hurried})
    {
        const CTestFolder home;
        CGameBench game(home.Get());
        ASSERT_TRUE(BeginEpisode(game, L"0") && JumpTo(game, L"Back_5.xml"));
        for (const wchar_t* zone : {L"B2Wheel", L"B3Torch"})
        {
            OpenZone(L"push", zone);
        }
        for (const wchar_t* item : {L"B2Handle", L"B2Wheel", L"B3Torch", L"B3Flint", L"B3Dust", L"B6Jar"})
        {
            GiveItem(item);
        }

        const auto hasAll = [] {
            return IsShown(L"Back_5.xml") && TempPlayer.HasPredmet(L"B5Nails") && TempPlayer.HasPredmet(L"B5Moths");
        };
        ASSERT_EQ(CStoryPlayer(game, pace).PlayUntil(hasAll), CStoryPlayer::EEnd::Arrived);
        EXPECT_TRUE(TempPlayer.HasPredmet(L"B5Knocker"));
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B5Sachok"));
        EXPECT_EQ(std::ranges::count(TempPlayer.GetCurrentProgress().Goals, L"g006"), 1);
        EXPECT_EQ(CurrentLogic().GetLogicValue(L"hog", L"B6Hog"), 1);
        EXPECT_EQ(CurrentLogic().GetLogicValue(L"push", L"B6Rope"), 1);
    }
}

}
