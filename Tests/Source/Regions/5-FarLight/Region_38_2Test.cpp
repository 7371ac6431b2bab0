#include "Regions/5-FarLight/Region_38_2.h"

#include "Benches/SceneBench.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <algorithm>
#include <ranges>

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

// Straight from one end to the other: the harder pull would lead away from it.
TEST(TokenSlot, AHandThatCutsTheCornersIsUnderstood)
{
    const std::vector<Vec3> nodes{{170, 0, 178}, {310, 0, 178}, {310, 0, -50}, {-190, 0, -50}};
    TokenSlot slot(nodes, "RDL", 1);
    for (const int node : {3, 0, 2, 1})
    {
        slot.Pull(nodes[node] + Vec3{8, 0, -8});
        slot.Settle();
        EXPECT_EQ(slot.GetNode(), node);
    }
    const Vec3 other{60, 0, -50};
    slot.Pull(nodes[3], {&other, 1});
    EXPECT_EQ(slot.GetPlace(), (Vec3{60 + TokenSlot::Width, 0, -50}));
}

TEST(TokenSlot, TwoNodesInOnePlaceLeaveItWhereItIs)
{
    TokenSlot slot({{5, 0, 5}, {5, 0, 5}}, "D", 0);
    slot.Pull({5, 0, -50});
    EXPECT_EQ(slot.GetPlace(), (Vec3{5, 0, 5}));
}

TEST(TokenSlot, ItStopsBesideAnotherAndNeverRestsOnIt)
{
    struct SCase
    {
        Vec3 Other;
        float Stops;
        int Node;
    };
    for (const SCase& one : {SCase{{300, 0, 0}, 300 - TokenSlot::Width, 0}, // at the end of its way
                             SCase{{100, 0, 0}, 100 - TokenSlot::Width, 0}, // where another slot crosses
                             SCase{{100, 0, 100}, 300, 1}})                 // beside its way
    {
        TokenSlot slot({{0, 0, 0}, {300, 0, 0}}, "R", 0);
        slot.Pull({400, 0, 0}, {&one.Other, 1});
        EXPECT_EQ(slot.GetPlace().x, one.Stops);
        slot.Settle({&one.Other, 1});
        EXPECT_EQ(slot.GetNode(), one.Node);
    }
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
    hand.Click(L"T_Fishka3");
    board.Step(0.5f);
    hand.Click({170, -164});
    board.Step(0.5f);
    EXPECT_EQ(hand.PivotOf(L"S_Fishka3").x, 170);
    hand.Click(L"T_Fishka2"); // where it is free
    hand.Click({-190, -164});
    board.Step(0.5f);
    EXPECT_TRUE(board.Shows(L"S_Home2"));
    EXPECT_EQ(hand.PivotOf(L"S_Fishka3").x, 170);
}

// Holes look alike: whoever is slid over one must be able to stay there.
TEST(Region_38_2, EveryHoleOnASlotIsAStopOfItsToken)
{
    SceneBench<CRegion_38_2> board(File);
    std::vector<std::vector<Vec3>> slots;
    for (int number = 1; number <= 4; number++)
    {
        const auto points = OwnPoints(L"Back_38_reg_2.KVTP", kvt::Format(L"P_Put_%d", number));
        ASSERT_TRUE(points);
        std::vector<Vec3>& slot = slots.emplace_back();
        for (int i = 0; i < points->GetCountPoint(); i++)
        {
            slot.push_back(points->GetPoint(i));
        }
    }
    const auto runsThrough = [](const std::vector<Vec3>& slot, const Vec3& hole) {
        for (size_t i = 1; i < slot.size(); i++)
        {
            const float detour = kvtmath::Distance2D(slot[i - 1], hole) + kvtmath::Distance2D(hole, slot[i]) -
                                 kvtmath::Distance2D(slot[i - 1], slot[i]);
            if (detour < 0.1f)
            {
                return true;
            }
        }
        return false;
    };
    for (const std::vector<Vec3>& slot : slots)
    {
        for (const Vec3& hole : slots | std::views::join)
        {
            EXPECT_EQ(runsThrough(slot, hole), std::ranges::count(slot, hole) > 0) << hole.x << ", " << hole.z;
        }
    }
}

TEST(Region_38_2, TheKeeperStandsInTheMoonsWayUntilHeStepsAside)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    const auto pullMoonDown = [&] {
        const float before = board.Hand().PivotOf(L"S_Fishka2").z;
        board.Hand().DragBy(L"T_Fishka2", {0, 0, -342});
        board.Step(0.5f);
        return before - board.Hand().PivotOf(L"S_Fishka2").z;
    };
    EXPECT_NEAR(pullMoonDown(), 0, 0.1);
    board.Hand().Drag(L"T_Fishka3", {170, -164});
    EXPECT_NEAR(pullMoonDown(), 342, 0.1);
}

TEST(Region_38_2, TheFerryPassesOnlyWhileTheWhaleIsIndoorsAndWhoeverIsAtHomeShines)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    const auto drag = [&](const wchar_t* token, CHand::SSpot place) {
        board.Hand().Drag(token, place);
        board.Step(0.5f);
    };
    const auto ferryPasses = [&] {
        drag(L"T_Fishka1", {310, -164});
        return board.Hand().PivotOf(L"S_Fishka1").z < -100;
    };
    EXPECT_FALSE(ferryPasses());
    EXPECT_TRUE(board.Shows(L"S_Home4"));
    drag(L"T_Fishka4", {0, 64}); // the keeper is still in bed
    EXPECT_EQ(board.Ran(L"a_whale_minigame_Back_38_reg_2"), 0);
    EXPECT_FALSE(ferryPasses());
    drag(L"T_Fishka3", {170, -164});
    drag(L"T_Fishka4", {0, 64});
    EXPECT_EQ(board.Ran(L"a_whale_minigame_Back_38_reg_2"), 1);
    EXPECT_FALSE(board.Shows(L"S_Home4"));
    EXPECT_TRUE(ferryPasses());
}

TEST(Region_38_2, WhoeverIsRunIntoGivesAnAnswerOnceAndStaysWhereHeIs)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    CHand hand = board.Hand();
    const auto bumps = [&] { return board.Ran(L"a_bump_minigame_Back_38_reg_2"); };
    const Vec3 whale = hand.PivotOf(L"S_Fishka4");
    hand.MoveTo(L"T_Fishka1");
    hand.Press();
    EXPECT_EQ(bumps(), 0);
    hand.MoveTo({310, -50});
    board.Step(0.1f);
    EXPECT_LT(hand.PivotOf(L"S_Fishka4").z, whale.z - 2);
    hand.MoveTo({310, -80});
    EXPECT_EQ(bumps(), 1);
    board.Step(1);
    EXPECT_EQ(hand.PivotOf(L"S_Fishka4"), whale);
    hand.MoveTo({310, 178});
    hand.MoveTo({310, -80});
    EXPECT_EQ(bumps(), 2);
}

// The last move of all leads him to the lamp. In bed or in the rowing boat, when all others are at home, he is
// answered.
TEST(Region_38_2, TheKeeperIsAnsweredOnceOnlyHeIsAstray)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    const auto drag = [&](const wchar_t* token, CHand::SSpot place) {
        board.Hand().Drag(token, place);
        board.Step(0.5f);
        return std::pair(board.Ran(L"a_wrong_minigame_Back_38_reg_2"), board.Ran(L"a_asleep_minigame_Back_38_reg_2"));
    };
    EXPECT_EQ(drag(L"T_Fishka3", {170, -164}), std::pair(0, 0)); // he makes room
    drag(L"T_Fishka2", {-190, -164});
    drag(L"T_Fishka4", {0, 64});
    drag(L"T_Fishka1", {310, -164});
    drag(L"T_Fishka4", {310, 64});
    drag(L"T_Fishka3", {0, 64});
    EXPECT_EQ(drag(L"T_Fishka1", {-190, -50}), std::pair(0, 0)); // he has let the ferry through
    EXPECT_EQ(drag(L"T_Fishka3", {170, -164}), std::pair(1, 0));
    EXPECT_EQ(drag(L"T_Fishka3", {0, 64}), std::pair(1, 1));
    EXPECT_EQ(board.Ran(Win), 0);
    drag(L"T_Fishka3", {0, -50});
    EXPECT_EQ(board.Ran(Win), 1);
}

TEST(Region_38_2, ASkipTakesTheTokenOutOfHerHand)
{
    SceneBench<CRegion_38_2> board(File);
    Open(board);
    CHand hand = board.Hand();
    const Vec3 lantern = hand.PivotOf(L"S_Fishka2");
    hand.MoveTo(L"T_Fishka2");
    hand.Press();
    board.Run(L"a_skip");
    board.Step(1);
    hand.Release();
    board.Step(1);
    EXPECT_NEAR(hand.PivotOf(L"S_Fishka2").x, lantern.x - 190, 0.1);
    EXPECT_EQ(board.Ran(Win), 0);
}

TEST(Region_38_2, TokensWithoutTheirPointsAreLeftOut)
{
    DamagedBench<CRegion_38_2> board(File, R"(<Object NameModel="Back_38_reg_2_1"/>
        <Object NameModel="S_Fishka%d" TriangleModel="T_Fishka%d" Numbers="1 4" Visible="0"/>)");
    Open(board);
    board.Solve();
    board.Run(L"a_skip");
    board.Step(1);
    EXPECT_FALSE(board.Shows(L"S_Fishka1"));
}
