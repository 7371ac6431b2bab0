#include "Regions/3-HideAndSeek/Region_14_1.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_14_reg_1.xml", Active = L"active_mg_b14_reg1", Win = L"a_win_mg_b14_reg1";

struct Region_14_1 : testing::Test
{
    SceneBench<CRegion_14_1> Board{File};

    void StartWith(int value) { Board.StartWith(Active, value); }
    void Press(std::initializer_list<int> buttons) { Board.Hand().ClickEach(L"TM_B14Button0%d", buttons, 0.05f); }
    std::vector<int> Raised()
    {
        std::vector<int> raised = {1, 2, 3, 4, 5};
        std::erase_if(raised, [this](int button) { return !Board.Shows(kvt::Format(L"S_B14Button0%d_01", button)); });
        return raised;
    }
};

}

TEST_F(Region_14_1, ItsSolutionWinsOnceAndAResetDoesNotUndoThat)
{
    StartWith(1);
    Board.Solve();
    Board.Run(L"a_reload_minigame");
    EXPECT_THAT(Raised(), IsEmpty());
    Board.Solve();
    EXPECT_EQ(Board.Ran(Win), 1);
    EXPECT_EQ(Board.CountProblems(), 0);
}

TEST_F(Region_14_1, OnlyTheButtonsThatAreDownCountAndTheirOrder)
{
    StartWith(1);
    Press({4, 5, 1, 2}); // the milk too early
    Press({1, 1, 3});
    EXPECT_EQ(Board.Ran(Win), 1);
    EXPECT_EQ(Board.Played(L"B14_Bell_1"), 2) << "It rings when it goes down";
    EXPECT_EQ(Board.Played(L"B14_Bell_3"), 1);
}

TEST_F(Region_14_1, AWrongOrderIsAnsweredAndStaysUntilSheLetsButtonsGo)
{
    StartWith(1);
    Press({4, 5, 1, 2, 3});
    EXPECT_EQ(Board.Ran(L"a_wrong_2_B14Bells"), 1);
    Board.Step(2);
    EXPECT_THAT(Raised(), IsEmpty());
    Press({1, 2, 3});
    EXPECT_THAT(Raised(), ElementsAre(1, 2, 3));
    Press({2, 1, 3});
    EXPECT_EQ(Board.Ran(Win), 1);
}

TEST_F(Region_14_1, TwoButtonsMayBeTriedBeforeItIsTheirTurn)
{
    StartWith(0);
    Press({4, 5, 2, 5});
    EXPECT_THAT(Raised(), ElementsAre(1, 2, 3));
    Board.Run(L"a_reload_minigame");
    EXPECT_THAT(Raised(), ElementsAre(1, 2, 3, 4, 5));
}

TEST_F(Region_14_1, ASkipLeavesTheWinToTheScriptAndASolvedBoardOpensSolved)
{
    StartWith(1);
    Board.Run(L"a_skip");
    Board.Solve();
    EXPECT_THAT(Raised(), IsEmpty());
    EXPECT_EQ(Board.Ran(Win), 0);
    Board.Leave();
    StartWith(3);
    EXPECT_THAT(Raised(), IsEmpty());
}

TEST(Region_14_1Damaged, ItIsSolvedWithoutItsPictures)
{
    DamagedBench<CRegion_14_1> board(File, R"(<Object NameModel="S_Wires"/>
        <Object TriangleModel="TM_B14Button0%d" Numbers="1 5"/>)");
    board.StartWith(Active);
    board.Solve();
    EXPECT_EQ(board.Ran(Win), 1);
    EXPECT_EQ(board.CountProblems(), 10);
}
