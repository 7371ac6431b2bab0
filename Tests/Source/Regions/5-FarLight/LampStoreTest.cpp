// The Lamp Store and its two close-ups in the whole program.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Store = L"Back_38_Hog.xml";

using LampStore = CPacedPlaceTest;

TEST_P(LampStore, TheHintsLeadToWickAndCocoaAndOnceTheCodeIsFoundToTheHandle)
{
    const auto bringsToStore = [&](const wchar_t* item) {
        return PlayUntil([&] { return TempPlayer.HasPredmet(item) && IsIn(Store) && GetView()->CanPick(); },
                         GetParam());
    };
    ASSERT_TRUE(BeginIn(Store));
    ASSERT_TRUE(bringsToStore(L"B38Cocoa"));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B38Handle"));

    OpenZone(L"find", L"found_code_H38R1_MG");
    OpenZone(L"hint", L"H38R1");
    Restart();
    ASSERT_TRUE(bringsToStore(L"B38Handle"));
    for (const wchar_t* item : {L"B38Wick", L"B38Cocoa", L"B38Handle"})
    {
        EXPECT_EQ(TempPlayer.GetPredmetCount(item), 1) << item;
    }
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_CupboardOpen") && GetView()->IsObjectVisible(L"S_HandsAtCocoa"));
}

struct LampStoreShip : CPlaceTest
{};

TEST_F(LampStoreShip, CanBeDraggedIntoTheBottle)
{
    ASSERT_TRUE(BeginIn(Store));
    Hand().Drag(L"TSF_H38Ship", L"TSP_H38Ship");
    Game->Run(1);
    EXPECT_EQ(ValueOf(L"spush", L"H38Ship"), ZoneDone);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"HK_H38Store_12"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, LampStore, testing::Values(EPace::Patient, EPace::Hurried));

}
