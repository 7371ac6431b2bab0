// The Chart Room in the whole program: its script, and those of its two boards and the round door.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Render/RenderSystem.h"

namespace {

constexpr auto Room = L"Back_38.xml";

using ChartRoom = CPacedPlaceTest;
using StarAtlas = CPlaceTest;

TEST_P(ChartRoom, TheHintsLeadToTheCodeBothDiscsAndTheOpenDoor)
{
    ASSERT_TRUE(BeginIn(Room));
    EndZone(L"hog", L"B38Hog");
    EndZone(L"push", L"B38Handle");
    OpenZone(L"hog", L"B38Door");
    const auto isDone = [] {
        return ValueOf(L"find", L"found_code_H38R1_MG") == 1 && ValueOf(L"find", L"B38Father") == ZoneDone &&
               ValueOf(L"portal", L"B38B42") == 1 && TempPlayer.HasPredmet(L"H42Key01");
    };
    ASSERT_TRUE(PlayUntil(isDone, GetParam()));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"H42Key01"), 1);
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"H42Key02"), 1);
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, ChartRoom, testing::Values(EPace::Patient, EPace::Hurried));

TEST_F(StarAtlas, LeftOpenAtTheEndOfTheProgramItIsShutAndOpensAgain)
{
    ASSERT_TRUE(BeginIn(Room));
    Hand().Click(L"TM_B38Atlas");
    Game->Run(1);
    Hand().Click(L"TR_B38R2"); // lies under the book
    Game->Run(1);
    ASSERT_TRUE(IsIn(Room));
    ASSERT_TRUE(GetView()->IsObjectVisible(L"S_Dim"));

    Restart();
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Dim"));
    Hand().Click(L"TM_B38Atlas");
    Game->Run(1);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Dim"));
}

TEST_F(StarAtlas, TheArrowBelowItsPageShutsItAndOnlyThenLeadsDown)
{
    ASSERT_TRUE(BeginIn(Room));
    Hand().Click(L"TM_B38Atlas");
    Game->Run(1);
    GetView()->RunAction(L"a_skip");
    Game->Run(1.5f);
    Hand().Click(L"TPO_B38B29"); // the page is just being turned
    Game->Run(5);
    ASSERT_TRUE(GetView()->IsObjectVisible(L"S_Code"));
    Hand().Click(L"TPO_B38B29");
    Game->Run(3);
    ASSERT_TRUE(IsIn(Room));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Code"));
    Hand().Click(L"TPO_B38B29");
    Game->Run(3);
    EXPECT_TRUE(IsIn(L"Back_29.xml"));
}

TEST_F(StarAtlas, NothingInTheRoomGlintsThroughIt)
{
    ASSERT_TRUE(BeginIn(Room));
    const auto glints = [&] {
        return std::ranges::any_of(GetDraws([&] { Game->Step(); }), [](const kvtcore::SDraw& draw) {
            return draw.Texture.find(L"spark_star") != std::wstring::npos;
        });
    };
    ASSERT_TRUE(Game->WaitFor(glints));
    Hand().Click(L"TM_B38Atlas");
    EXPECT_FALSE(glints());
}

TEST_F(StarAtlas, ItsLastWordsLeaveTheWayOutFree)
{
    ASSERT_TRUE(BeginIn(Room));
    Hand().Click(L"TM_B38Atlas");
    Game->Run(1);
    GetView()->RunAction(L"a_skip");
    Game->Run(3);
    const kvtmath::AABBox3 words = g_pDialogManager->GetBox();
    ASSERT_NE(words, kvtmath::AABBox3{});
    constexpr float middleOfTheArrow = -280;
    EXPECT_GT(words.min.z, middleOfTheArrow);
}

TEST_F(StarAtlas, ItsSkipLeavesTheBoardsUnsolved)
{
    ASSERT_TRUE(BeginIn(Room));
    ASSERT_TRUE(JumpTo(*Game, L"Back_38_reg_2.xml"));
    Hand().Click({444, -170}); // the close button
    Game->Run(1);
    Hand().Click(L"TM_B38Atlas");
    Game->Run(1);
    GetView()->RunAction(L"a_skip");
    Game->Run(9);
    EXPECT_EQ(ValueOf(L"find", L"found_code_H38R1_MG"), 1);
    EXPECT_EQ(ValueOf(L"hint", L"B38R2"), 1);
    EXPECT_EQ(ValueOf(L"hint", L"B38R1"), 1);
}

}
