#include "App/Source/BaseAppSettings.h"
#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseBack.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"

namespace {

using NightBakery = CPacedPlaceTest;

TEST_P(NightBakery, TheHintsBakeTheCakeThoughTheProgramEndsHalfWay)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_101.xml"));
    for (const auto* item : {L"B6Flour", L"B6Tiles", L"B11Tin"})
    {
        GiveItem(item);
    }
    OpenZone(L"push", L"B6Flour");
    OpenZone(L"push", L"B6Tiles");

    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"push", L"B101Matches") == ZoneDone; }, GetParam()));
    Restart();
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"B101Cake") == ZoneDone; }, GetParam()));
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(L"Back_101.xml"); }));
    EXPECT_EQ(ValueOf(L"region", L"B101Burner"), ZoneDone);
    EXPECT_EQ(ValueOf(L"region", L"B101Book"), 1) << "Its fidget stays within reach";
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Heat"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_CakeInOven"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, NightBakery, testing::Values(EPace::Patient, EPace::Hurried));

using NightBakeryOnce = CPlaceTest;

TEST_F(NightBakeryOnce, TheCakeIsNotSeenBeforeTheFilmThatBakesIt)
{
    constexpr auto oven = L"Back_101_reg_Svetilnik.xml";
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_101.xml"));
    OpenZone(L"region", L"B101Burner");
    const auto isOpen = [] { return IsIn(oven) && GetView()->CanInteract(); };
    GetView()->RunAction(L"mc_region_B101Burner");
    ASSERT_TRUE(Game->WaitFor(isOpen));
    GetView()->RunAction(L"a_bake_B101Burner");
    bool early = false;
    ASSERT_TRUE(Game->WaitFor([&] {
        const bool plays = g_pLogic->GetEpisod()->GetState() == CBaseEpisod::RolikPlays;
        early |= !plays && GetView()->IsObjectVisible(L"S_Cake");
        return plays;
    }));
    EXPECT_FALSE(early);
    ASSERT_TRUE(PlayUntil(isOpen, EPace::Hurried));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Cake"));
}

// The recipe shows a sun and a flame: she has every reason to try.
TEST_F(NightBakeryOnce, TheMatchesThatAreDraggedOntoTheSleepingSunWakeItAndStayHers)
{
    constexpr auto matches = L"B101Matches";
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_101.xml"));
    OpenZone(L"hog", L"B101Floor");
    CurrentLogic().SetLogicValue(L"find", L"active_mg_b41_mg", ZoneDone);
    OpenZone(L"mouse", L"B41Sun");
    GiveItem(matches);
    ASSERT_TRUE(JumpTo(*Game, L"Back_41_MG.xml"));
    Game->Move({200, 0, 5 - BaseAppSettings.ScreenHeight / 2}); // the panel comes into view
    Game->Run(3);
    Hand().Drag(g_pGamePanel->GetItemScreenPos(matches, true), L"TM_B41Sun");
    EXPECT_EQ(ValueOf(L"mouse", L"B41Sun"), ZoneDone);
    EXPECT_TRUE(TempPlayer.HasPredmet(matches));
}

// The oven's floor leaves by itself, and the room has its arrow where that had its own.
TEST_F(NightBakeryOnce, AClickThatWasMeantForTheFloorsArrowLeadsNoFurther)
{
    constexpr auto room = L"Back_101.xml", arrow = L"TPO_B101B6";
    Episode = L"1";
    ASSERT_TRUE(BeginIn(room));
    Game->Run(2);
    ASSERT_TRUE(JumpTo(*Game, L"Back_41_MG.xml"));
    GetView()->RunAction(L"a_sun_wakes_B41");
    const auto isBack = [&] { return IsIn(room) && g_pLogic->GetEpisod()->GetState() == CBaseEpisod::Playing; };
    ASSERT_TRUE(Game->WaitFor(isBack));
    Hand().Click(arrow);
    Game->Run(2);
    EXPECT_TRUE(IsIn(room));
    Hand().Click(arrow);
    EXPECT_TRUE(Game->WaitFor([] { return IsIn(L"Back_6.xml"); }));
}

// What is put down in the room must not be put down once more in the close-up that opens for it.
struct PutDown
{
    const wchar_t *Place, *Region, *Item, *Next;
};
struct CloseUpThatTakesAThing : CPlaceTest, testing::WithParamInterface<PutDown>
{};

TEST_P(CloseUpThatTakesAThing, HasItAlreadyWhenSheComesNear)
{
    const auto& [place, region, item, next] = GetParam();
    Episode = L"1";
    ASSERT_TRUE(BeginIn(place));
    ASSERT_TRUE(PlayUntil([] { return GetView()->CanPick(); }));
    OpenZone(L"region", region);
    OpenZone(L"push", item);
    GiveItem(item);
    ASSERT_TRUE(CStoryPlayer(*Game, EPace::Patient).TakeFromPanel(item));
    Hand().Click(std::wstring(L"TR_") + region);
    EXPECT_TRUE(Game->WaitFor([&] { return ValueOf(L"push", next) == ZoneActive; }));
    EXPECT_EQ(ValueOf(L"push", item), ZoneDone);
    EXPECT_FALSE(TempPlayer.HasPredmet(item));
}

INSTANTIATE_TEST_SUITE_P(, CloseUpThatTakesAThing,
                         testing::Values(PutDown{L"Back_101.xml", L"B101Burner", L"B101Batter", L"B101Matches"},
                                         PutDown{L"Back_102.xml", L"B102Table", L"B101Cake", L"B36Candles"}),
                         [](const auto& info) { return kvt::ToUtf8(info.param.Item); });

}
