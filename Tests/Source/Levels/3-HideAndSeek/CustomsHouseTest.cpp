// The script of the hall and of its three puzzles, in the whole program. What the kitchen, the garden and the attic
// would bring is handed to her.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

namespace {

constexpr auto Hall = L"Back_14.xml";

struct TheCustomsHouse : CPacedPlaceTest
{
    void SetUp() override { ASSERT_TRUE(BeginIn(Hall)); }
    bool PlayInTheHall(const std::function<bool()>& done)
    {
        return PlayUntil([&] { return done() && IsIn(Hall); }, GetParam());
    }
    bool PlayUntilOpen(const wchar_t* kind, const wchar_t* name)
    {
        return PlayUntil([=] { return ValueOf(kind, name) == 1; }, GetParam()) &&
               Game->WaitFor([] { return IsIn(Hall); }); // the close-up still says its last words
    }
};

}

TEST_P(TheCustomsHouse, TheHintsLeadThroughItsThreePuzzles)
{
    ASSERT_TRUE(PlayUntilOpen(L"hog", L"B14Kitchen"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_KitchenDoor"));
    EndZone(L"hog", L"B14Kitchen");

    OpenZone(L"hog", L"B14Tally");
    ASSERT_TRUE(PlayInTheHall([] { return TempPlayer.HasPredmet(L"B18Slip"); }));
    ASSERT_TRUE(PlayInTheHall([] { return TempPlayer.HasPredmet(L"B10Chart"); }));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_ChestOpen"));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B18Slip"), 1);
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B10Chart"), 1);
}

TEST_P(TheCustomsHouse, CordialSlippersAndGameBringOnePassThoughTheProgramEndsInBetween)
{
    ASSERT_TRUE(PlayUntilOpen(L"push", L"B26Cordial"));
    EndZone(L"region", L"B14Bells");
    EndZone(L"hint", L"B14Bells");
    GiveItem(L"B26Cordial");
    CStoryPlayer player(*Game, GetParam());
    ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(L"B26Cordial") && player.ClickMesh(L"TFP_B26Cordial"));
    Game->Run(2);
    ASSERT_EQ(ValueOf(L"find", L"porters_2"), 1);
    Restart(); // in the middle of their talk
    ASSERT_TRUE(PlayInTheHall([] { return IsDone(L"porters_2"); }));
    GiveItem(L"B21Slippers");
    ASSERT_TRUE(PlayUntil([] { return IsIn(L"Back_14_MG2_1.xml"); }, GetParam())); // the slippers take her upstairs
    Game->Run(1); // she has been led there, and the arrow rests
    ASSERT_TRUE(player.ClickMesh(L"TPO_B14Room1Back") && Game->WaitFor([] { return IsIn(Hall); }));
    EXPECT_TRUE(Game->WaitFor([] { return IsDone(L"left_B14Game"); })) << "The hall has a word on it";

    EndZone(L"hog", L"B14Game");
    EndZone(L"find", L"B14Won");
    Restart();
    Restart();
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B14Pass"), 1);
    ASSERT_TRUE(PlayUntilOpen(L"portal", L"B14B11"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Warm"));
}

TEST_P(TheCustomsHouse, SlippersMayBePutOnBeforeTheGameIsNamed)
{
    ASSERT_TRUE(PlayUntilOpen(L"push", L"B21Slippers"));
    CStoryPlayer player(*Game, GetParam());
    const auto bring = [&](const wchar_t* item, const wchar_t* place) {
        GiveItem(item);
        return player.WaitForHerTurn() && player.TakeFromPanel(item) && player.ClickMesh(place);
    };
    ASSERT_TRUE(bring(L"B21Slippers", L"TFP_B21Slippers"));
    Game->Run(6);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Boots"));
    EXPECT_TRUE(IsIn(Hall) && ValueOf(L"hog", L"B14Game") != ZoneActive);
    EndZone(L"hog", L"B23Rail"); // where she has them from
    ASSERT_TRUE(player.ClickMesh(L"TT_Porters"));
    Game->Run(1);
    EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"too cold to count")));
    ASSERT_TRUE(bring(L"B26Cordial", L"TFP_B26Cordial"));
    ASSERT_TRUE(PlayUntilOpen(L"hog", L"B14Game"));
    EXPECT_TRUE(PlayUntil([] { return IsIn(L"Back_14_MG2_1.xml"); }, GetParam()));
}

TEST_P(TheCustomsHouse, ThePortersHaveOneWordForEachThingThatSheHasManaged)
{
    ASSERT_TRUE(PlayUntilOpen(L"push", L"B26Cordial"));
    EndZone(L"hog", L"B14Kitchen");
    EndZone(L"hog", L"B23Rail");
    Restart();
    Game->Run(2);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_ColdPeeps"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Cold"));
    Restart(); // while he is peeping
    Game->Run(2);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Cold") && GetView()->IsObjectVisible(L"S_Button1"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_ColdPeeps"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, TheCustomsHouse, testing::Values(EPace::Patient, EPace::Hurried));
