#include "Regions/2-StillWater/Region_3_7.h"

#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "GameState.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto Value = L"active_minigame_Back_3_Hog_reg_7", NotReady = L"a_minigame_not_ready_Back_3_Hog_reg_7";
constexpr auto Completed = L"a_complite_minigame_Back_3_Hog_reg_7", Final = L"a_final_minigame_Back_3_Hog_reg_7";

struct Region_3_7 : testing::Test
{
    SceneBench<CRegion_3_7> Caddy{L"Back_3_Hog_reg_7.xml"};

    void Start(int value) { Caddy.StartWith(Value, value); }
    void Press(std::initializer_list<int> buttons) { Caddy.Hand().ClickEach(L"B_Button%d_T", buttons, 0.3f); }

    // The buttons that are drawn down, with their claws open.
    std::vector<int> Down()
    {
        std::vector<int> numbers;
        for (int n = 1; n <= 4; n++)
        {
            if (Caddy.Shows(kvt::Format(L"B_Button%d_down", n)) && Caddy.Shows(kvt::Format(L"S_Derjak%d_02", n)))
            {
                numbers.push_back(n);
            }
        }
        return numbers;
    }
};

TEST_F(Region_3_7, AWrongButtonBringsAllUpAndTheRightFourWinOnce)
{
    Start(1);
    Press({3, 3, 4});
    EXPECT_THAT(Down(), ElementsAre(3, 4));
    Press({1});
    EXPECT_THAT(Down(), IsEmpty());
    EXPECT_EQ(Caddy.Played(L"B3Hog_Knopka_otzhimaetsya"), 1);
    EXPECT_EQ(Caddy.Ran(L"a_wrong_minigame_Back_3_Hog_reg_7"), 1);

    Caddy.Solve();
    Caddy.Run(L"a_skip");
    Caddy.Step(1);
    EXPECT_EQ(Caddy.Ran(Completed), 1);
    EXPECT_EQ(Caddy.Ran(Final), 1);
    EXPECT_EQ(Caddy.CountProblems(), 0);
}

TEST_F(Region_3_7, BeforeItsTimeOnlyTwoButtonsGoDown)
{
    Start(0);
    Press({3});
    EXPECT_THAT(Down(), IsEmpty());
    EXPECT_FALSE(Caddy.Shows(L"B_Button1_sel"));
    Caddy.Run(L"a_render_select_minigame_Back_3_Hog_reg_7");
    EXPECT_TRUE(Caddy.Shows(L"B_Button1_sel"));

    Caddy.Run(L"a_start_minigame_Back_3_Hog_reg_7");
    Caddy.Solve();
    EXPECT_THAT(Down(), ElementsAre(3, 4));
    EXPECT_EQ(Caddy.Ran(NotReady), 4);
    EXPECT_EQ(Caddy.Ran(Completed), 0);
}

TEST_F(Region_3_7, ASkipPutsThemDownOneByOneAndOnlyWhileItIsOpen)
{
    Start(1);
    Caddy.Leave();
    Caddy.Run(L"a_skip");
    EXPECT_EQ(Caddy.Ran(Completed), 0);

    Caddy.Start();
    Caddy.Run(L"a_skip");
    Caddy.Step(0.2f);
    EXPECT_THAT(Down(), ElementsAre(1, 2));
    Caddy.Step(1);
    EXPECT_THAT(Down(), ElementsAre(1, 2, 3, 4));
    EXPECT_EQ(Caddy.Ran(Completed), 2);
    EXPECT_EQ(Caddy.Ran(Final), 1);
}

// ---- Its script, in the whole program

using TeaCaddy = CPacedPlaceTest;

TEST_P(TeaCaddy, TheHintLeadsBackToTheShelfAndItGivesOneTorch)
{
    ASSERT_TRUE(BeginEpisode(*Game, Episode));
    const auto hasLantern = [] { return TempPlayer.HasPredmet(L"H3Lantern"); }; // the shelf has closed
    ASSERT_TRUE(PlayUntil(hasLantern, EPace::Hurried));
    OpenZone(L"region", L"H3R7");
    OpenZone(L"hint", L"H3R7");
    ASSERT_TRUE(JumpTo(*Game, L"Back_3.xml"));

    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B3Torch"); }, GetParam()));
    EXPECT_TRUE(Hand().WaitFor([] { return IsIn(L"Back_3_Hog.xml"); })) << "The close-up shuts by itself";
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B3Torch"), 1);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_CaddyOpen"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, TeaCaddy, testing::Values(EPace::Patient, EPace::Hurried));

}
