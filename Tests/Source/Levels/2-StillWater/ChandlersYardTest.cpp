// The scripts of the yard's three puzzles, in the whole program.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

namespace {

using ChandlersYard = CPacedPlaceTest;

TEST_P(ChandlersYard, HintsLeadThroughCraneShutterAndMoths)
{
    ASSERT_TRUE(BeginIn(L"Back_5.xml"));
    for (const wchar_t* zone : {L"B2Wheel", L"B3Torch"})
    {
        OpenZone(L"push", zone);
    }
    for (const wchar_t* item : {L"B2Handle", L"B2Wheel", L"B3Torch", L"B3Flint", L"B3Dust", L"B6Jar"})
    {
        GiveItem(item);
    }

    const auto hasAll = [] {
        return IsIn(L"Back_5.xml") && TempPlayer.HasPredmet(L"B5Nails") && TempPlayer.HasPredmet(L"B5Moths");
    };
    ASSERT_TRUE(PlayUntil(hasAll, GetParam()));
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B5Knocker"));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B5Sachok"));
    EXPECT_EQ(std::ranges::count(TempPlayer.GetCurrentProgress().Goals, L"g006"), 1);
    EXPECT_EQ(ValueOf(L"hog", L"B6Hog"), ZoneActive);
    EXPECT_EQ(ValueOf(L"push", L"B6Rope"), ZoneActive);
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, ChandlersYard, testing::Values(EPace::Patient, EPace::Hurried));

}
