// Customs Lane in the whole program, with the cart and the cellar that open from it.

#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "GameState.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Lane = L"Back_13.xml", Cart = L"Back_20_MG.xml";

struct CustomsLane : testing::TestWithParam<EPace>
{
    CTestFolder Home{"Lane"};
    CGameBench Game{Home.Get()};

    void Arrive() { ASSERT_TRUE(BeginEpisode(Game, L"0") && JumpTo(Game, Lane)); }
    static bool IsIn(const wchar_t* place) { return GetView() && GetView()->GetName() == place; }
    CHand Hand()
    {
        return {*GetView(), [this] { Game.Step(); }, CGameBench::FrameTime};
    }
    bool ShyDoorOpensAt(const CHand::SSpot& spot)
    {
        Hand().MoveTo(spot);
        Game.Run(0.5f);
        return GetView()->IsObjectVisible(L"S_ShyDoorOpen");
    }
};

TEST_F(CustomsLane, TheShyDoorStandsOpenOnlyWhileItIsFoundAndWatched)
{
    Arrive();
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
    ASSERT_TRUE(JumpTo(Game, L"Back_21_Hog_reg_3.xml"));
    lane.MoveTo(L"TPO_B13B23");
    Game.Run(0.5f);
    EXPECT_FALSE(scene.IsObjectVisible(L"S_ShyDoorOpen")) << "A close-up lies over it";
}

TEST_F(CustomsLane, TheHintsLeadTheKnockerAndTheMothsToTheirDoors)
{
    Arrive();
    GiveItem(L"B5Knocker");
    GiveItem(L"B5Moths");
    const auto bothOpen = [] {
        return CurrentLogic().GetLogicValue(L"portal", L"B13B14") == 1 &&
               CurrentLogic().GetLogicValue(L"portal", L"B13B23") == 1;
    };
    ASSERT_EQ(CStoryPlayer(Game, EPace::Patient).PlayUntil(bothOpen), CStoryPlayer::EEnd::Arrived);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B5Knocker") || TempPlayer.HasPredmet(L"B5Moths"));
}

TEST_P(CustomsLane, TheHintsLeadToTheMalletAndTheTar)
{
    Arrive();
    OpenZone(L"hog", L"B13Cart");
    OpenZone(L"region", L"B13Cellar");
    OpenZone(L"push", L"B23Caps");
    GiveItem(L"B23Caps");

    const auto hasBoth = [] { return TempPlayer.HasPredmet(L"B20Mallet") && TempPlayer.HasPredmet(L"B21Tar"); };
    ASSERT_EQ(CStoryPlayer(Game, GetParam()).PlayUntil([&] { return hasBoth() && IsIn(Lane); }),
              CStoryPlayer::EEnd::Arrived);
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B20Mallet"), 1);
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B21Tar"), 1);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"region", L"B13Cellar"), ZoneDone);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_DonkeySits"));
}

INSTANTIATE_TEST_SUITE_P(SolvedOrSkipped, CustomsLane, testing::Values(EPace::Patient, EPace::Hurried));

TEST_F(CustomsLane, EveryReplayOfTheCartBeginsWithTheCratesAndEndsInTheMainMenu)
{
    for (int replay = 0; replay < 2; replay++)
    {
        ASSERT_TRUE(BeginEpisode(Game, L"2", {.Replayed = L"B20_MG"}));
        ASSERT_TRUE(Game.WaitFor([] { return IsIn(Cart) && GetView()->CanPick(); }));
        EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Second"));
        GetView()->RunAction(L"a_skip");
        ASSERT_TRUE(Game.WaitForState(GameState::MainMenu));
    }
}

}
