// Customs Lane in the whole program, with the cart and the cellar that open from it.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Lane = L"Back_13.xml";

struct CustomsLane : CPacedPlaceTest
{
    bool ShyDoorOpensAt(const CHand::SSpot& spot)
    {
        Hand().MoveTo(spot);
        Game->Run(0.5f);
        return GetView()->IsObjectVisible(L"S_ShyDoorOpen");
    }
};

TEST_F(CustomsLane, TheShyDoorStandsOpenOnlyWhileItIsFoundAndWatched)
{
    ASSERT_TRUE(BeginIn(Lane));
    EXPECT_FALSE(ShyDoorOpensAt(L"TPO_B13B23"));
    OpenZone(L"portal", L"B13B23");
    for (int look = 0; look < 2; look++)
    {
        EXPECT_TRUE(ShyDoorOpensAt(L"TPO_B13B23"));
        EXPECT_FALSE(ShyDoorOpensAt(L"TT_Lamp"));
    }

    CHand lane = Hand();
    const CBaseBack& scene = lane.Scene();
    OpenZone(L"region", L"B13Cellar");
    ASSERT_TRUE(JumpTo(*Game, L"Back_21_Hog_reg_3.xml"));
    lane.MoveTo(L"TPO_B13B23");
    Game->Run(0.5f);
    EXPECT_FALSE(scene.IsObjectVisible(L"S_ShyDoorOpen")) << "A close-up lies over it";
}

TEST_F(CustomsLane, TheHintsLeadTheKnockerAndTheMothsToTheirDoors)
{
    ASSERT_TRUE(BeginIn(Lane));
    GiveItem(L"B5Knocker");
    GiveItem(L"B5Moths");
    const auto bothOpen = [] { return ValueOf(L"portal", L"B13B14") == 1 && ValueOf(L"portal", L"B13B23") == 1; };
    ASSERT_TRUE(PlayUntil(bothOpen));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B5Knocker") || TempPlayer.HasPredmet(L"B5Moths"));
}

TEST_P(CustomsLane, TheHintsLeadToTheMalletAndTheTar)
{
    ASSERT_TRUE(BeginIn(Lane));
    OpenZone(L"hog", L"B13Cart");
    OpenZone(L"region", L"B13Cellar");
    OpenZone(L"push", L"B23Caps");
    GiveItem(L"B23Caps");

    const auto hasBoth = [] { return TempPlayer.HasPredmet(L"B20Mallet") && TempPlayer.HasPredmet(L"B21Tar"); };
    ASSERT_TRUE(PlayUntil([&] { return hasBoth() && IsIn(Lane); }, GetParam()));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B20Mallet"), 1);
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B21Tar"), 1);
    EXPECT_EQ(ValueOf(L"region", L"B13Cellar"), ZoneDone);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_DonkeySits"));
}

INSTANTIATE_TEST_SUITE_P(SolvedOrSkipped, CustomsLane, testing::Values(EPace::Patient, EPace::Hurried));

}
