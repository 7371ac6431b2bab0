#include "Benches/PlaceTest.h"
#include "Benches/SceneInside.h"
#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Players/InfoPlayer.h"
#include "Support/TestFolder.h"

#include <gmock/gmock.h>

namespace {

// The gorge has no class: this is its script, in the whole program.
TEST(MillGorge, HintsLeadFromThePaidTollToTheJarAndItsErrands)
{
    const CTestFolder home;
    CGameBench game(home.Get());
    ASSERT_TRUE(BeginEpisode(game, L"0"));
    ASSERT_TRUE(JumpTo(game, L"Back_4.xml"));
    // Hints lead only through places that the map lists, and she has not come by the hall.
    Inside(*GetView())
        .ExecuteAction({.Operation = Op::Add, .Type = ActionType::MapLocation, .par1 = L"Back_4", .par_i1 = 2},
                       RunType::Run, false);
    const size_t silverDust = TempPlayer.GetCurrentProgress().Goals.size();
    Inside(*GetView())
        .ExecuteAction({.Operation = Op::Add, .Type = ActionType::Goal, .par1 = L"g003"}, RunType::Run, false);
    GiveItem(L"B1Penny");

    const auto hasErrands = [] { return CurrentLogic().GetLogicValue(L"hint", L"B3R3") == 1; };
    ASSERT_EQ(CStoryPlayer(game, EPace::Hurried).PlayUntil(hasErrands), CStoryPlayer::EEnd::Arrived);
    EXPECT_EQ(GetView()->GetName(), L"Back_6.xml");
    EXPECT_EQ(TempPlayer.GetCurrentProgress().GoalStates.at(silverDust), 2);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"find", L"closed_B6"), ZoneDone);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Tuppence"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Bridge"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_WheelWet"));
}

using TheGorge = CPlaceTest;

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
