#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"

// The loft's scripts in the whole program, with the two things that open in her hand.

namespace {

constexpr auto Stamp = L"Back_100_reg_Geksagon.xml";

using ClockLoft = CPacedPlaceTest;
using StampInHand = CPlaceTest;

bool IsLidOpen()
{
    return GetView() && GetView()->GetName() == Stamp && g_pGamePanel->GetMode() == CGamePanel::Minigame;
}

TEST_P(ClockLoft, HintsLeadFromTheSandToTheNursery)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_100.xml"));
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B100ChasyPesok"); }, GetParam()));
    GiveItem(L"B100PesokVremeny");
    GiveItem(L"B3Slip");

    ASSERT_TRUE(PlayUntil([] { return IsIn(L"Back_102.xml"); }, GetParam()));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B100ChasyPesok"));
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B100Hour"));
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B100Geksagon"));
    EXPECT_EQ(ValueOf(L"portal", L"B100B102"), ZoneActive);
    EXPECT_NE(ValueOf(L"find", L"open_reg_inside_B100Geksagon"), ZoneActive);
}

INSTANTIATE_TEST_SUITE_P(Paces, ClockLoft, testing::Values(EPace::Patient, EPace::Hurried));

TEST_F(StampInHand, WhoStopsUnderItsLidFindsItAgain)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_100.xml"));
    OpenZone(L"push", L"B3Slip");
    GiveItem(L"B100Geksagon");
    GiveItem(L"B3Slip");
    ASSERT_TRUE(PlayUntil(IsLidOpen));
    Hand().Turn(L"T_B100StrelkaBig", L"S_StrelkaBig", -90);
    const float angle = GetView()->GetStaticObject(L"S_StrelkaBig")->GetAngleAxisY();

    Restart();
    ASSERT_TRUE(PlayUntil(IsLidOpen));
    EXPECT_EQ(GetView()->GetStaticObject(L"S_StrelkaBig")->GetAngleAxisY(), angle);
}

TEST_F(StampInHand, TheWindowSeatThatShutsBelowItLeavesItThePanel)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_3_reg_5.xml"));
    OpenZone(L"push", L"B3Slip");
    GiveItem(L"B100Geksagon");
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B3Slip"); }, EPace::Hurried));
    CStoryPlayer(*Game, EPace::Hurried).TakeFromPanel(L"B100Geksagon");
    ASSERT_TRUE(PlayUntil(IsLidOpen));
    ASSERT_TRUE(Game->WaitFor([] { return !CBaseEpisod::FindLevel(L"Back_3.xml")->IsRegionOpen(); }, 20));
    Game->Run(1);
    EXPECT_TRUE(IsLidOpen());
}

TEST_F(StampInHand, ItsKnobStepsThereAndBack)
{
    Episode = L"1";
    ASSERT_TRUE(BeginIn(L"Back_2.xml"));
    GiveItem(L"B100Geksagon");
    OpenZone(L"find", L"geksagon_is_active_B100Geksagon");
    const auto stampTo = [&](const wchar_t* place) {
        PlayUntil([] { return true; });
        CStoryPlayer(*Game, EPace::Hurried).TakeFromPanel(L"B100Geksagon");
        if (!Game->WaitFor([] { return IsIn(Stamp) && GetView()->CanInteract(); }))
        {
            return false;
        }
        Hand().Click(L"TM_B100R_Geksagon_button");
        return PlayUntil([] { return true; }, EPace::Hurried) && IsIn(place);
    };
    EXPECT_TRUE(stampTo(L"Back_4.xml"));
    EXPECT_TRUE(stampTo(L"Back_2.xml"));

    OpenZone(L"find", L"B6Tile1"); // work at the mill, where she has never been
    ASSERT_TRUE(JumpTo(*Game, L"Back_5.xml"));
    ASSERT_TRUE(PlayUntil([] { return IsIn(L"Back_6.xml"); }));
    EXPECT_TRUE(stampTo(L"Back_5.xml"));
    EXPECT_TRUE(stampTo(L"Back_6.xml"));
}

}
