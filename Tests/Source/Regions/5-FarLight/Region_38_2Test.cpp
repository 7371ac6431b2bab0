#include "Regions/5-FarLight/Region_38_2.h"

#include "Benches/SceneBench.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <gtest/gtest.h>

using kvtmath::Vec3;

namespace {

constexpr auto File = L"Back_38_reg_2.xml", Win = L"a_complite_minigame_B38_reg_2";

TokenSlot OnACorner()
{
    return {{{-100, 0, 0}, {0, 0, 0}, {0, 0, -100}}, "RD", 1};
}

void Open(CSceneBench& board)
{
    board.Set(L"active_minigame_B38_reg_2", 1);
    board.StartWith(L"fake_active_minigame_B38_reg_2");
}

}

TEST(TokenSlot, OnACornerTheHarderPullWinsAndTheNearestNodeTakesIt)
{
    struct SCase
    {
        Vec3 Pull, Place;
        int Node;
    };
    for (const SCase& one :
         {SCase{{-70, 0, -30}, {-70, 0, 0}, 0}, SCase{{-30, 0, -40}, {0, 0, -40}, 1},
          SCase{{90, 0, -300}, {0, 0, -100}, 2}, SCase{{80, 0, 80}, {}, 1}, SCase{{-60, 0, -60}, {}, 1}})
    {
        TokenSlot slot = OnACorner();
        slot.Pull(one.Pull);
        EXPECT_EQ(slot.GetPlace(), one.Place);
        slot.Settle();
        EXPECT_EQ(slot.GetNode(), one.Node);
    }
}

TEST(TokenSlot, AQuickHandTakesItRoundAllCorners)
{
    TokenSlot slot({{-100, 0, 0}, {0, 0, 0}, {0, 0, -100}, {100, 0, -100}}, "RDR", 0);
    slot.Pull({100, 0, -100});
    EXPECT_EQ(slot.GetNode(), 3);
}

TEST(TokenSlot, TwoNodesInOnePlaceLeaveItWhereItIs)
{
    TokenSlot slot({{5, 0, 5}, {5, 0, 5}}, "D", 0);
    slot.Pull({5, 0, -50});
    EXPECT_EQ(slot.GetPlace(), (Vec3{5, 0, 5}));
}

TEST(Region_38_2, ItWinsOnceAndAfterAResetToo)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    board.Hand().DragBy(L"T_Fishka3", {0, 0, -230});
    board.Run(L"a_reload_minigame");
    board.Solve();
    board.Solve();
    EXPECT_EQ(board.Ran(Win), 1);
    EXPECT_EQ(board.CountProblems(), 0);
}

TEST(Region_38_2, AHandThatMovesAndLetsGoInOneFrameTakesTheTokenAlong)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    CHand hand = board.Hand();
    const Vec3 before = hand.PivotOf(L"S_Fishka3");
    hand.MoveTo(L"T_Fishka3");
    hand.Press();
    kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    mouse->FeedMove(mouse->GetPoint().x, mouse->GetPoint().z - 114, true);
    hand.Release();
    board.Step(0.5f);
    EXPECT_NEAR(before.z - hand.PivotOf(L"S_Fishka3").z, 114, 0.1);
}

TEST(Region_38_2, AClickTakesATokenAndTheNextOneLeavesItInThatHole)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    CHand hand = board.Hand();
    hand.Click(L"T_Fishka2");
    board.Step(0.5f);
    hand.Click({-300, -130});
    board.Step(0.5f);
    EXPECT_EQ(hand.PivotOf(L"S_Fishka2"), (Vec3{-325, 0, -150}));
    EXPECT_TRUE(board.Shows(L"S_Home2"));
    EXPECT_FALSE(board.Shows(L"S_Home1"));
}

// They take no notice of each other, so their slots must lie apart.
TEST(Region_38_2, NoTokenTouchesAnother)
{
    SceneBench<CRegion_38_2> board(File);
    constexpr int steps = 20;
    constexpr float width = 86;
    std::vector<Vec3> others;
    for (int number = 1; number <= 3; number++)
    {
        const auto points = OwnPoints(L"Back_38_reg_2.KVTP", kvt::Format(L"P_Put_%d", number));
        ASSERT_TRUE(points);
        std::vector<Vec3> slot;
        for (int i = 0; i < (points->GetCountPoint() - 1) * steps; i++)
        {
            const Vec3 from = points->GetPoint(i / steps), to = points->GetPoint(i / steps + 1);
            slot.push_back(kvtmath::Lerp(from, to, float(i % steps + 1) / steps));
            for (const Vec3& other : others)
            {
                ASSERT_GT(kvtmath::Distance2D(slot.back(), other), width) << number;
            }
        }
        others.insert(others.end(), slot.begin(), slot.end());
    }
}

TEST(Region_38_2, InBedAndInTheRowingBoatTheKeeperIsAnswered)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    for (const auto& [place, boat, bed] :
         {std::tuple{Vec3{230, 0, -164}, 1, 0}, {{80, 0, 64}, 1, 1}, {{80, 0, -50}, 1, 1}})
    {
        board.Hand().Drag(L"T_Fishka3", place);
        board.Step(0.5f);
        EXPECT_EQ(board.Ran(L"a_wrong_minigame_Back_38_reg_2"), boat);
        EXPECT_EQ(board.Ran(L"a_asleep_minigame_Back_38_reg_2"), bed);
    }
    EXPECT_TRUE(board.Shows(L"S_Home3"));
}

TEST(Region_38_2, ASkipTakesTheTokenOutOfHerHand)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    CHand hand = board.Hand();
    hand.MoveTo(L"T_Fishka2");
    hand.Press();
    board.Run(L"a_skip");
    board.Step(1);
    hand.Release();
    board.Step(1);
    EXPECT_EQ(hand.PivotOf(L"S_Fishka2"), (Vec3{-325, 0, -150}));
    EXPECT_EQ(board.Ran(Win), 0);
}

TEST(Region_38_2, TokensWithoutTheirPointsAreLeftOut)
{
    DamagedBench<CRegion_38_2> board(File, R"(<Object NameModel="Back_38_reg_2_1"/>
        <Object NameModel="S_Fishka%d" TriangleModel="T_Fishka%d" Numbers="1 3" Visible="0"/>)");
    Open(board);
    board.Solve();
    board.Run(L"a_skip");
    board.Step(1);
    EXPECT_FALSE(board.Shows(L"S_Fishka1"));
}
