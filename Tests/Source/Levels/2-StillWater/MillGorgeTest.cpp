#include "Benches/PlaceTest.h"
#include "Benches/SceneInside.h"
#include "Interface/Windows/Map.h"

#include <gmock/gmock.h>

namespace {

// The gorge has no class: this is its script, in the whole program.
using TheGorge = CPlaceTest;

TEST_F(TheGorge, IsReachedByTheHintsFromThePaidTollToTheJarAndItsErrands)
{
    ASSERT_TRUE(BeginIn(L"Back_4.xml"));
    // Hints lead only through places that the map lists, and she has not come by the hall.
    TempPlayer.AddMapLocationState(L"Back_4", SMapLocation::Active);
    const size_t silverDust = TempPlayer.GetCurrentProgress().Goals.size();
    Inside(*GetView())
        .ExecuteAction({.Operation = Op::Add, .Type = ActionType::Goal, .par1 = L"g003"}, RunType::Run, false);
    GiveItem(L"B1Penny");

    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"hint", L"B3R3") == ZoneActive; }, EPace::Hurried));
    EXPECT_TRUE(IsIn(L"Back_6.xml"));
    EXPECT_EQ(TempPlayer.GetCurrentProgress().GoalStates.at(silverDust), 2);
    EXPECT_EQ(ValueOf(L"find", L"closed_B6"), ZoneDone);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Tuppence"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Bridge"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_WheelWet"));
}

TEST_F(TheGorge, WhoStopsWhileTuppenceIsInTheAirHasHisErrands)
{
    ASSERT_TRUE(BeginIn(L"Back_6.xml"));
    Hand().Click(L"TF_B6Jar");
    ASSERT_TRUE(Hand().WaitFor([] { return GetView()->IsObjectVisible(L"S_TuppenceFlies01"); }));
    ASSERT_EQ(ValueOf(L"hint", L"B3R3"), 0);
    Restart();
    Hand().Wait(1);
    EXPECT_EQ(ValueOf(L"hint", L"B3R3"), ZoneActive);
    EXPECT_EQ(ValueOf(L"free", L"B6Tuppence") == ZoneActive, GetView()->IsObjectVisible(L"S_Tuppence"));
}

TEST_F(TheGorge, TuppenceLetsHerReadTheWordsOnShowAndWhoStopsThenHasHisErrands)
{
    ASSERT_TRUE(BeginIn(L"Back_6.xml"));
    Hand().Click(L"TF_B6Jar");
    Hand().Wait(4);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_TuppenceFlies01"));
    EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"left me the jar")));
    Restart();
    Hand().Wait(1);
    EXPECT_EQ(ValueOf(L"hint", L"B3R3"), ZoneActive);
}

TEST_F(TheGorge, TuppenceAnswersOnlyWhileHeIsThere)
{
    ASSERT_TRUE(BeginIn(L"Back_6.xml"));
    Hand().Click(L"TF_B6Jar");
    ASSERT_TRUE(Hand().WaitFor([] { return ValueOf(L"free", L"B6Tuppence") == ZoneActive; }));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Tuppence"));
    Restart();
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Tuppence"));
    EXPECT_EQ(ValueOf(L"free", L"B6Tuppence"), ZoneDone);
}

TEST_F(TheGorge, TheMothsShowOneBoardOfTheSignpostAlsoToAnEmptyHand)
{
    ASSERT_TRUE(BeginIn(L"Back_6.xml"));
    const auto lights = [this] {
        Hand().Click(L"TT_Signpost");
        return Hand().WaitFor([] { return GetView()->IsObjectVisible(L"S_OverLit"); });
    };
    EXPECT_FALSE(lights());
    GiveItem(L"B5Moths");
    EXPECT_TRUE(lights());
    EXPECT_TRUE(Hand().WaitFor([] { return !GetView()->IsObjectVisible(L"S_OverLit"); }));
}

TEST_F(TheGorge, TheLoftIsShutUntilThereIsWorkInIt)
{
    const auto isShut = [] { return GetView()->IsObjectVisible(L"S_LoftShut"); };
    ASSERT_TRUE(BeginIn(L"Back_6.xml"));
    EXPECT_TRUE(isShut());
    OpenZone(L"hog", L"B6Hog");
    ASSERT_TRUE(JumpTo(*Game, L"Back_4.xml") && JumpTo(*Game, L"Back_6.xml"));
    EXPECT_TRUE(isShut()) << "She is to see it open";
    Restart();
    EXPECT_TRUE(Hand().WaitFor([&] { return !isShut(); }));
}

// A list that counts its calls runs what stands outside its conditions at the last one only.
TEST_F(TheGorge, OnTheWayThereTheDoorsOfQuayStreetAnswerEveryClick)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    CurrentLogic().SetLogicValue(L"find", L"plate_1", ZoneDone);
    ASSERT_TRUE(JumpTo(*Game, L"Back_4.xml"));
    for (const wchar_t* answer : {L"At this hour", L"slide a note", L"not knocked", L"not knocked"})
    {
        Hand().Click(kvtmath::Vec3{-30, 0, -60});
        Hand().Wait(1);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(answer)));
        Hand().Wait(7);
    }
}

}
