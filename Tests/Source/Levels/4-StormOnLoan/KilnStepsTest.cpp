#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "GameState.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Levels/4-StormOnLoan/Level_16.h"
#include "Objects/source/MaxAnim.h"
#include "Regions/4-StormOnLoan/Region_10_3.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <gmock/gmock.h>

using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

TEST(Level_16, TheBangShakesTheViewAndLeavesItAtRest)
{
    SceneBench<CLevel_16> steps(L"Back_16.xml");
    steps.Start();
    const auto kiln = [&] { return steps.Hand().OnScreen(L"TR_B16Kiln"); };
    const Vec3 rest = kiln();

    steps.Run(L"B16_vzriv");
    steps.Step(0.06f);
    EXPECT_LT(kiln().x, rest.x - 10) << "The first jolt goes to the left";
    steps.Step(0.18f);
    EXPECT_GT(Distance2D(kiln(), rest), 1);
    steps.Step(0.08f);
    EXPECT_EQ(kiln(), rest);

    steps.Run(L"B16_vzriv");
    steps.Step(0.06f);
    steps.Leave();
    steps.Start();
    EXPECT_EQ(kiln(), rest);
}

TEST(Region_10_3, TheKeepersSparksWalkWithHimAtEveryVisit)
{
    SceneBench<CRegion_10_3> kiln(L"Back_10_reg_3.xml");
    const auto sparks = [&] {
        return kiln->GetPointObject<ParticleEngine::CParticleEffect>(L"A_effectFireKeeper02")->GetPosition3D();
    };
    for (int visit = 0; visit < 2; visit++)
    {
        kiln.Start();
        kiln->GetPointObject<CMaxAnim>(L"A_effectFireKeeper02Pointer")->PlayLoop(); // as the script does
        kiln.Step(0.2f);
        const Vec3 before = sparks();
        kiln.Step(1);
        EXPECT_GT(Distance2D(sparks(), before), 20);
        EXPECT_EQ(sparks().y, 280);
        kiln.Leave();
    }
    EXPECT_EQ(kiln.CountProblems(), 0);
}

TEST(Region_10_3, ItIsDrawnWithoutItsFlames)
{
    SceneBench<CRegion_10_3> kiln(L"Back_10_reg_3.xml", R"(<Objects><Object NameModel="S_Fon"/></Objects>)");
    kiln.Start();
    kiln.Step(0.2f);
    EXPECT_TRUE(kiln.Shows(L"S_Fon"));
}

using KilnMouth = CPlaceTest;

TEST_F(KilnMouth, TheKeeperLetsGoOfTheEmberOnlyForOneInTheCorner)
{
    ASSERT_TRUE(BeginIn(L"Back_16.xml"));
    GiveItem(L"B25Tongs");
    ASSERT_TRUE(JumpTo(*Game, L"Back_10_reg_3.xml"));
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(L"B25Tongs") && player.ClickMesh(L"TFP_B25Tongs"));
    Game->Run(1);
    EXPECT_EQ(ValueOf(L"push", L"B25Tongs"), ZoneActive);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_KeeperGuards"));
    Hand().RightClick();
    Game->Run(4);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_KeeperGuards"));

    ASSERT_TRUE(player.ClickMesh(L"TSF_B10Poker"));
    for (const wchar_t* coal : {L"TSP_Near1", L"TSP_Near2", L"TSP_Near3"})
    {
        ASSERT_TRUE(player.ClickMesh(coal));
        Game->Run(0.5f);
        EXPECT_EQ(ValueOf(L"spush", L"B10Poker"), ZoneActive) << "He sees both";
    }
    ASSERT_TRUE(player.ClickMesh(L"TSP_Far"));
    Game->Run(4);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_KeeperCounts"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"A_effectFireKeeper02Pointer")) << "He does not pace there, too";

    Game->Run(8); // what was said before is gone
    ASSERT_TRUE(player.ClickMesh(L"TT_ColdCoals"));
    Game->Run(1);
    EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"Out cold"))) << "They still answer";
    EXPECT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B10Ember"); }));
}

TEST_F(KilnMouth, AHintRightAfterAWrongCoalShowsTheRightOneAndLeavesThePokerInHerHand)
{
    ASSERT_TRUE(BeginIn(L"Back_16.xml"));
    ASSERT_TRUE(JumpTo(*Game, L"Back_10_reg_3.xml"));
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.WaitForHerTurn() && player.ClickMesh(L"TSF_B10Poker") && player.ClickMesh(L"TSP_Near1"));
    Game->Run(0.5f);
    ASSERT_FALSE(GetView()->FlushDeferredActions()) << "The keeper has not let go yet";
    std::ranges::fill(TempPlayer.HintTimer, float(TempPlayer.HintTime + 1));
    Game->Step();
    Game->Click(g_pGamePanel, L"BHint");
    Game->Run(0.5f);
    EXPECT_TRUE(g_pGamePanel->IsCarrying(L"B10Poker"));
    const CHintMarkers::SHintMarker& marker = g_pGamePanel->GetParts().HintMarkers.GetMarker(0);
    EXPECT_TRUE(marker.Active);
    EXPECT_LT(Distance2D(marker.Position, Hand().PlaceOf(L"TSP_Far")), 40);
}

TEST_F(KilnMouth, EveryFireSaysWhyItDriesNoFlowers)
{
    ASSERT_TRUE(BeginIn(L"Back_16.xml"));
    GiveItem(L"B33Sleepwort");
    ASSERT_TRUE(JumpTo(*Game, L"Back_10_reg_3.xml"));
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(L"B33Sleepwort"));
    for (const auto& [fire, words] : {std::pair{L"TT_Blaze", L"smoke from then on"},
                                      {L"TT_Keeper", L"light it"},
                                      {L"TFP_B25Tongs", L"smoke from then on"}})
    {
        Game->Run(12); // what was said before is gone
        ASSERT_TRUE(player.ClickMesh(fire));
        Game->Run(1);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(words))) << kvt::ToUtf8(fire);
    }
}

using BurningFuse = CPlaceTest;

TEST_F(BurningFuse, IsSeenToItsEndBeforeTheBoulderLeaves)
{
    ASSERT_TRUE(BeginIn(L"Back_16.xml"));
    for (const wchar_t* part : {L"B16Case", L"B19Powder", L"B17Fuse"})
    {
        EndZone(L"push", part);
    }
    OpenZone(L"push", L"B10Ember");
    GiveItem(L"B10Ember");
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(L"B10Ember") && player.ClickMesh(L"TFP_B10Ember"));
    Game->Run(2.4f);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Fuse2"));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Fuse7"));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Boulder"));

    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"portal", L"B16B31") == ZoneActive; }));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Boulder"));
    EXPECT_EQ(ValueOf(L"find", L"H16Night"), ZoneActive) << "The bang has blown out the shed's lamp";
}

using KilnSteps = CPacedPlaceTest;

// Tray, tongs, ember and rocket. What the shed and the shop give is put into her hands.
TEST_P(KilnSteps, TheHintsLeadToTheBang)
{
    ASSERT_TRUE(BeginIn(L"Back_16.xml"));
    EndZone(L"hog", L"B16Hog");
    for (const wchar_t* part : {L"B16Case", L"B19Powder", L"B17Fuse"})
    {
        EndZone(L"push", part);
    }
    OpenZone(L"push", L"B10Ember");

    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"portal", L"B16B31") == 1; }, GetParam()));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Boulder"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Tongs"));
    EXPECT_EQ(ValueOf(L"find", L"closed_B31"), ZoneDone);
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, KilnSteps, testing::Values(EPace::Patient, EPace::Hurried));

}
