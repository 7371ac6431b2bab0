#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <gtest/gtest.h>

namespace {

struct BroughtAlong : CPlaceTest
{};

// She clicks the thing once, on the door of the close-up: inside it must not be asked for again.
TEST_F(BroughtAlong, WhatSheHasInHerHandGoesToItsPlaceWhenTheCloseUpOpens)
{
    constexpr struct
    {
        const wchar_t *Place, *Door, *Item;
    } cases[] = {{L"Back_11.xml", L"B11Table", L"B10Chart"},
                 {L"Back_23.xml", L"B23Scarecrow", L"B23Verhushka"},
                 {L"Back_13.xml", L"B13Cellar", L"B23Caps"}};
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    CurrentLogic().SetLogicValue(L"find", L"porters_3", ZoneDone); // their talk would be in the way
    for (const auto& [place, door, item] : cases)
    {
        OpenZone(L"region", door);
        OpenZone(L"push", item);
        ASSERT_TRUE(JumpTo(*Game, place));
        CStoryPlayer player(*Game, EPace::Patient);
        ASSERT_TRUE(player.WaitForHerTurn());
        GiveItem(item);
        ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(item)) << item;
        ASSERT_TRUE(player.ClickMesh(std::wstring(L"TR_") + door));
        Game->Run(3);
        EXPECT_EQ(ValueOf(L"push", item), ZoneDone) << item;
        EXPECT_FALSE(TempPlayer.HasPredmet(item)) << item;
        EXPECT_EQ(ValueOf(L"hint", door), 1) << "The puzzle has begun";
    }
}

}
