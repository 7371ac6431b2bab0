// The script of the study and of its three puzzles, in the whole program. The cocoa is handed to her.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr auto Study = L"Back_29.xml";

using BarnabysStudy = CPacedPlaceTest;
using TheStudy = CPlaceTest;

}

TEST_P(BarnabysStudy, TheHintsLeadFromTheLogToTheKeepersClimb)
{
    ASSERT_TRUE(BeginIn(Study));
    const auto hasAll = [] {
        return IsIn(Study) && TempPlayer.HasPredmet(L"B29Crystal") && TempPlayer.HasPredmet(L"B29Cloth");
    };
    ASSERT_TRUE(PlayUntil(hasAll, GetParam()));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B29Crystal"), 1);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B29Key"));
    EXPECT_EQ(ValueOf(L"portal", L"B29B38"), 1);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Barnaby"));

    OpenZone(L"push", L"B38Cocoa");
    GiveItem(L"B38Cocoa");
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"B29KeeperUp") == ZoneDone; }, GetParam()));
    Restart();
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Barnaby"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, BarnabysStudy, testing::Values(EPace::Patient, EPace::Hurried));

TEST_F(TheStudy, TheOpenLogKeepsClicksFromTheRoomAndIsShutAfterARestart)
{
    ASSERT_TRUE(BeginIn(Study));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"active_minigame_b29_back") == 1; }));
    Hand().Wait(1.5f);
    Hand().Click(L"TCO_B29Glove");
    EXPECT_EQ(ValueOf(L"collection", L"B29Glove"), 1);

    Restart();
    EXPECT_FALSE(GetView()->IsObjectVisible(L"Back"));
    EXPECT_EQ(ValueOf(L"mouse", L"B29Log"), 1);
}

TEST_F(TheStudy, TheSkipOfTheLogLeavesTheLidUnsolved)
{
    ASSERT_TRUE(BeginIn(Study));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"active_minigame_b29_back") == 1; }));
    GetView()->RunAction(L"a_skip");
    ASSERT_TRUE(Game->WaitFor([] { return ValueOf(L"find", L"B29Trust") == ZoneDone; }));
    ASSERT_TRUE(JumpTo(*Game, L"Back_29_Hog_reg_1.xml"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Done"));
}

TEST_F(TheStudy, TheSparkGetsRoundAndAllRestsBeforeSheLeaves)
{
    ASSERT_TRUE(BeginIn(Study));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"active_mg_B29MG") == ZoneDone; }));
    const auto rests = [](int bracket) {
        return GetView()->GetStaticObject(kvt::Format(L"S_Kronshteinu%d", bracket))->GetAngleAxisY() == 0;
    };
    const auto allRest = [&] { return std::ranges::all_of(std::views::iota(1, 9), rests); };
    EXPECT_TRUE(Game->WaitFor([&] { return !IsIn(L"Back_29_MG.xml") || allRest(); }, 60));
    EXPECT_TRUE(IsIn(L"Back_29_MG.xml"));
}

TEST_F(TheStudy, WhoStopsWhileTheSparkGoesRoundStillGetsOneCrystal)
{
    ASSERT_TRUE(BeginIn(Study));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"active_mg_B29MG") == ZoneDone; }));
    Restart();
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(Study); }, 20));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B29Crystal"), 1);
}

TEST_F(TheStudy, HisCupTakesTheTinAsHeDoes)
{
    ASSERT_TRUE(BeginIn(Study));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"barnaby_2") == ZoneDone; }));
    OpenZone(L"push", L"B38Cocoa");
    GiveItem(L"B38Cocoa");
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.TakeFromPanel(L"B38Cocoa") && player.ClickMesh(L"TT_Table"));
    EXPECT_TRUE(Game->WaitFor([] { return ValueOf(L"find", L"barnaby_3") == 1; }, 2));
    EXPECT_EQ(ValueOf(L"push", L"B38Cocoa"), ZoneDone);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B38Cocoa"));
}

TEST_F(TheStudy, TheBasketTakesHerToTheLampOnceSheHasTheLastRib)
{
    ASSERT_TRUE(BeginIn(Study));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"barnaby_1") == ZoneDone; }));
    GiveItem(L"B42Basket");
    CStoryPlayer player(*Game, EPace::Patient);
    player.TakeFromPanel(L"B42Basket"); // a click on it, and it stays there
    EXPECT_TRUE(Game->WaitFor([] { return IsIn(L"Back_37.xml"); }, 5));
    ASSERT_TRUE(JumpTo(*Game, Study));
    GiveItem(L"H42Shell");
    ASSERT_TRUE(player.WaitForHerTurn());
    player.TakeFromPanel(L"B42Basket");
    EXPECT_TRUE(Game->WaitFor([] { return IsIn(L"Back_42.xml"); }, 5));
}
