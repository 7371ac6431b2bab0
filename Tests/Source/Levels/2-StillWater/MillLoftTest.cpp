// From the loft's door to the finished bridge, in the whole program: the scripts of loft, flume, bridge and gorge.

#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseBack.h"

namespace {

constexpr auto Gorge = L"Back_6.xml", Loft = L"Back_6_Hog.xml";

struct TheMill : CPlaceTest
{
    // In the gorge, after the moths have flown.
    void SetUp() override
    {
        ASSERT_TRUE(BeginIn(Gorge));
        TempPlayer.AddMapLocationState(L"Back_6", SMapLocation::Active);
        EndZone(L"find", L"B6Jar");
        EndZone(L"find", L"p003");
        OpenZone(L"hog", L"B6Hog");
        OpenZone(L"push", L"B6Rope");
    }
    void PlayToTheBridge(EPace pace)
    {
        ASSERT_TRUE(PlayUntil([] { return ValueOf(L"portal", L"B6B13") == ZoneActive; }, pace));
        EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Bridge"));
        EXPECT_TRUE(GetView()->IsObjectVisible(L"S_WheelWet"));
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B6Rope"));
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B6Pegs"));
        EXPECT_EQ(ValueOf(L"portal", L"B6H6"), ZoneActive) << "the fidget stays in reach";
    }
};

TEST_F(TheMill, HintsLeadThroughItWhenAllIsSolved)
{
    PlayToTheBridge(EPace::Patient);
}

TEST_F(TheMill, HintsLeadThroughItWhenAllIsSkipped)
{
    PlayToTheBridge(EPace::Hurried);
}

TEST_F(TheMill, SheMayLeaveOrEndTheProgramAtEveryStage)
{
    const std::pair<const wchar_t*, const wchar_t*> stages[] = {{L"mouse", L"H6Hen"},    {L"find", L"B6Rope"},
                                                                {L"find", L"H6ChastMG"}, {L"hpush", L"H6ChastMG"},
                                                                {L"hog", L"B6Hog"},      {L"hint", L"H6R4"}};
    for (const auto& [kind, zone] : stages)
    {
        ASSERT_TRUE(PlayUntil([&] { return ValueOf(kind, zone) == ZoneDone; })) << kvt::ToUtf8(zone);
        Restart();
        ASSERT_TRUE(JumpTo(*Game, Gorge));
    }
    PlayToTheBridge(EPace::Patient);
}

TEST_F(TheMill, AFoundLogFliesToTheTrayAndLeavesTheOtherInHerHand)
{
    constexpr auto first = L"H6ChastMG2", second = L"H6ChastMG";
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"find", L"H6Logs") == ZoneActive; }));
    CStoryPlayer player(*Game, EPace::Patient);
    const auto find = [&](const std::wstring& log) {
        ASSERT_TRUE(player.WaitForHerTurn() && player.ClickMesh(L"TF_" + log));
        const std::vector<SPanelItem>& tray = g_pGamePanel->GetParts().HogPush.GetItems();
        EXPECT_EQ(std::ranges::find(tray, log, &SPanelItem::Name)->State, SPanelItem::Flying);
        Game->Run(1.2f);
        EXPECT_TRUE(g_pGamePanel->IsHogPushItemLeft(log));
    };
    find(first);
    ASSERT_TRUE(player.TakeFromPanel(first));
    find(second);
    EXPECT_TRUE(g_pGamePanel->IsCarrying(first));
}

TEST_F(TheMill, EggAndWindmillCannotBeTakenBeforeTheyAreThere)
{
    ASSERT_TRUE(JumpTo(*Game, Loft));
    CHand hand = Hand();
    const auto clickAndCount = [&](std::initializer_list<const wchar_t*> spots) {
        for (const wchar_t* spot : spots)
        {
            hand.Click(spot);
            hand.Wait(1);
        }
        return std::ranges::count(CurrentLogic().FindComplexObject(L"hog", L"H6Loft")->Kuski, true,
                                  [](const SLogicKusok& piece) { return bool(piece.Present); });
    };
    EXPECT_EQ(clickAndCount({L"THK_H6Loft_15", L"THK_H6Loft_14"}), 15) << "the second click only moves the hen";
    EXPECT_EQ(clickAndCount({L"THK_H6Loft_14", L"TSF_H6Sails", L"TSP_H6Sails", L"THK_H6Loft_15"}), 13);
}

}
