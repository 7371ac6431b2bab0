#include "Benches/PlaceTest.h"
#include "Benches/Solution.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

namespace {

struct PartyErrands : CPacedPlaceTest
{
    PartyErrands() { Episode = L"1"; }

    bool PlayUntilDone(const wchar_t* place, const wchar_t* door)
    {
        return PlayUntil([&] { return IsIn(place) && ValueOf(L"hog", door) == ZoneDone; }, GetParam());
    }
};

TEST_P(PartyErrands, TheOrganFillsTheBottle)
{
    ASSERT_TRUE(BeginIn(L"Back_4.xml"));
    OpenZone(L"hog", L"B4Organ");
    ASSERT_TRUE(PlayUntilDone(L"Back_4.xml", L"B4Organ"));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B28Tune"), 1);
}

TEST_P(PartyErrands, TheParcelStaysOpenOnTheSlip)
{
    ASSERT_TRUE(BeginIn(L"Back_11.xml"));
    OpenZone(L"hog", L"B11Parcel");
    ASSERT_TRUE(PlayUntilDone(L"Back_11.xml", L"B11Parcel"));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_ParcelOpen"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Parcel"));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B36Candles"), 1);
}

INSTANTIATE_TEST_SUITE_P(, PartyErrands, testing::Values(EPace::Patient, EPace::Hurried));

using PartyErrandsOnce = CPlaceTest;

TEST_F(PartyErrandsOnce, WhoHasNoPennyForTheMonkeyIsLedToTheHall)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_4.xml"));
    EXPECT_NE(ValueOf(L"free", L"B2Wheel"), ZoneActive);
    GetView()->RunAction(L"del_push_B102Bottle");
    Game->Run(1);
    EXPECT_EQ(ValueOf(L"push", L"B2Penny"), ZoneActive);
    EXPECT_EQ(ValueOf(L"free", L"B2Wheel"), ZoneActive);
}

TEST_F(PartyErrandsOnce, ThePennyThatComesBeforeTheBottleIsRightAndStaysHers)
{
    const auto answer = testing::Contains(testing::HasSubstr(L"He would play for that"));
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_4.xml"));
    OpenZone(L"push", L"B102Bottle");
    GiveItem(L"B2Penny");
    for (const wchar_t* place : {L"TT_OrganHat", L"TFP_B102Bottle"})
    {
        Game->Run(12); // until nothing is said any more
        ASSERT_THAT(Game->Drawn(), testing::Not(answer));
        ASSERT_TRUE(CStoryPlayer(*Game, EPace::Patient).TakeFromPanel(L"B2Penny"));
        Hand().Click(place);
        Game->Run(1);
        EXPECT_THAT(Game->Drawn(), answer) << kvt::ToUtf8(place);
        EXPECT_TRUE(TempPlayer.HasPredmet(L"B2Penny"));
        g_pGamePanel->ReturnCarriedItem();
    }
}

TEST_F(PartyErrandsOnce, ThePaperMoonsAreListedOnceAndOutliveARestart)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_5.xml"));
    const auto left = [] { return CurrentLogic().GetCountRestKus(L"hog", L"B5Moons"); };
    for (const wchar_t* mesh : {L"TM_B5Crate", L"TM_B5Barrel"})
    {
        constexpr float halfOfASmallScreen = 512;
        EXPECT_LT(std::abs(PlaceOf(GetView()->GetTriangleObject(mesh)).x), halfOfASmallScreen)
            << "Two moons are inside";
    }
    const auto onLine = [] {
        int count = 0;
        for (int moon = 1; moon <= 10; moon++)
        {
            count += GetView()->IsObjectVisible(kvt::Format(L"S_OnLine_%.2d", moon));
        }
        return count;
    };
    ASSERT_TRUE(PlayUntil([&] { return left() == 7; }));
    Restart();
    EXPECT_EQ(left(), 7);
    EXPECT_EQ(onLine(), 3);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_MillCard"));
    ASSERT_TRUE(PlayUntil([&] { return left() == 0; }));
    Restart();
    EXPECT_EQ(onLine(), 0) << "She has the whole line";
    EXPECT_FALSE(GetView()->IsObjectVisible(L"HK_B5Moons_01"));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B5Moons"), 1);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_CardBack"));
    EXPECT_FALSE(g_pLogic->GetEpisod()->GetLevel()->HasHintTargets(true)) << "The map would call it work";
    ASSERT_TRUE(Game->WaitFor([] { return GetView()->CanPick(); }));
    Hand().Click(L"TT_CardBack");
    Game->Run(1);
    Restart();
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_MillCard")) << "It shows where the stamp leads";
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_CardBack"));

    ASSERT_TRUE(JumpTo(*Game, L"Back_4.xml"));
    const auto isWorkOnTheMap = [] {
        g_pMap->IsActiveLocation(g_pLogic->GetEpisod(), L"Back_5.xml"); // asks all places anew
        return g_pMap->GetTable().Find(L"Back_5")->HasTask;
    };
    EXPECT_FALSE(isWorkOnTheMap());
    OpenZone(L"find", L"closed_B101");
    EXPECT_TRUE(isWorkOnTheMap()) << "Only its stamp leads on to the mill";
}

TEST_F(PartyErrandsOnce, TheMoonInTheMagnetsBowComesAlsoByItsString)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_5.xml"));
    ASSERT_TRUE(Game->WaitFor([] { return GetView()->CanPick(); }));
    Hand().Click({-398, 122});
    EXPECT_EQ(CurrentLogic().GetCountRestKus(L"hog", L"B5Moons"), 9);
}

TEST_F(PartyErrandsOnce, ASkimmedTileTakesAlongAllInFrontOfItAndTwoAreAstray)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_6.xml"));
    GetView()->RunAction(L"a_ce_skim_B6");
    ASSERT_TRUE(Game->WaitFor([] { return GetView()->CanPick(); }));
    Hand().Click(L"TF_B6Tile2");
    EXPECT_EQ(ValueOf(L"find", L"B6Tile1"), ZoneDone);
    EXPECT_EQ(ValueOf(L"find", L"B6Tile2"), ZoneDone);
    EXPECT_EQ(ValueOf(L"find", L"B6Tile3"), ZoneActive) << "It hangs behind the one that she touched";
    Restart();
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Skim1"));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Landed1")) << "It lies on the stone until she has them all";
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Skim3"));

    ASSERT_TRUE(Game->WaitFor([] { return GetView()->CanPick(); }));
    Hand().Click(L"TF_B6Tile6");
    Hand().Click(L"TF_B6Tile4");
    Game->Run(4);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B6Tiles")) << "One still plays flag";
    Hand().Click(L"TF_B6Tile5");
    ASSERT_TRUE(Game->WaitFor([] { return TempPlayer.HasPredmet(L"B6Tiles"); }));
    Game->Run(4);
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B6Tiles"), 1);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Landed1"));
}

TEST_F(PartyErrandsOnce, TheMoonInTheTubIsOnlySeenWhileTheRealOneHangsAboveIt)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_5.xml"));
    ASSERT_TRUE(Game->WaitFor([] { return GetView()->CanPick(); }));
    const auto left = [] { return CurrentLogic().GetCountRestKus(L"hog", L"B5Moons"); };
    Hand().Click(L"TT_TubMoon");
    EXPECT_EQ(left(), 10);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_TubMoon"));
    Hand().Click(L"THK_B5Moons_08");
    EXPECT_TRUE(Game->WaitFor([&] { return left() == 9 && !GetView()->IsObjectVisible(L"S_TubMoon"); }));
    Restart();
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_TubMoon"));
}

// Nothing goes on tonight unless she touches it: so both are solved, and wait.
struct LastTouch
{
    const wchar_t *Place, *Door, *Kind, *Zone;
};
struct PuzzleThatWaits : CPlaceTest, testing::WithParamInterface<LastTouch>
{};

TEST_P(PuzzleThatWaits, IsStillReadyForWhoeverLeavesIt)
{
    const auto& [place, door, kind, zone] = GetParam();
    Episode = L"1";
    ASSERT_TRUE(BeginIn(place));
    CurrentLogic().SetLogicValue(L"hog", door, ZoneActive);
    ASSERT_TRUE(Game->WaitFor([] { return GetView()->CanPick(); }));
    CHand hand = Hand();
    Solution::Find(place)(hand);
    ASSERT_TRUE(Game->WaitFor([&] { return ValueOf(kind, zone) == ZoneActive; }));
    EXPECT_NE(ValueOf(L"hog", door), ZoneDone);
    Restart();
    EXPECT_TRUE(PlayUntil([&] { return ValueOf(L"hog", door) == ZoneDone; }));
}

INSTANTIATE_TEST_SUITE_P(, PuzzleThatWaits,
                         testing::Values(LastTouch{L"Back_28_MG.xml", L"B4Organ", L"free", L"B28Monkey"},
                                         LastTouch{L"Back_41_MG.xml", L"B101Floor", L"mouse", L"B41Sun"}),
                         [](const auto& info) { return kvt::ToUtf8(info.param.Door); });

}
