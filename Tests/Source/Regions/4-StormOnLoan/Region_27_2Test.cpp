#include "Regions/4-StormOnLoan/Region_27_2.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_27_reg_2.xml", Active = L"active_mg_b27_reg2", Win = L"a_win_mg_b27_reg2";

struct Region_27_2 : testing::Test
{
    SceneBench<CRegion_27_2> Wall{File};

    void Visit(int state) { Wall.StartWith(Active, state); }
    void Push(std::initializer_list<int> blocks) { Wall.Hand().ClickEach(L"T_Kubik_%.2d", blocks, 0.05f); }
    std::vector<int> PushedIn() { return Wall.DrawnNumbers(L"S_Kubik", L"_02"); } // in the order of drawing
};

}

TEST_F(Region_27_2, AWrongBlockSpoilsTheRightOnesUntilItIsLetOut)
{
    Visit(1);
    Push({43, 20, 8, 28});
    EXPECT_EQ(Wall.Ran(L"a_wrong_B31Wall"), 1);
    Push({4});
    EXPECT_EQ(Wall.Ran(Win), 0);
    Push({20});
    Push({1, 4}); // too late
    EXPECT_EQ(Wall.Ran(Win), 1);
    EXPECT_THAT(PushedIn(), ElementsAre(43, 28, 8, 4));
    EXPECT_EQ(Wall.CountProblems(), 0);
}

TEST_F(Region_27_2, WithoutTheClueTwoBlocksGoInWithARemarkAndStayThere)
{
    Visit(0);
    Push({4, 8, 28, 8});
    EXPECT_THAT(PushedIn(), ElementsAre(8, 4));
    EXPECT_EQ(Wall.Ran(L"a_toptext_knopka_b27_reg2"), 2);
    Wall.Leave();
    Visit(1);
    EXPECT_THAT(PushedIn(), IsEmpty());
    Wall.Solve();
    EXPECT_EQ(Wall.Ran(Win), 1);
}

TEST_F(Region_27_2, ASkipShowsTheFourAloneAndAResetGivesNoSecondGame)
{
    Visit(1);
    Push({1, 8});
    Wall.Run(L"a_skip");
    EXPECT_THAT(PushedIn(), ElementsAre(43, 28, 8, 4));
    Wall.Run(L"a_reload_minigame");
    Wall.Solve();
    EXPECT_THAT(PushedIn(), ElementsAre(43, 28, 8, 4));
    EXPECT_EQ(Wall.Ran(Win), 0);
}
