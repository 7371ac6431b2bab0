#include "Regions/5-FarLight/Region_25_1.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Win = L"a_win_mg_b25_reg1";

struct Region_25_1 : testing::Test
{
    SceneBench<CRegion_25_1> Board{L"Back_25_reg_1.xml"};

    void SetUp() override { Board.StartWith(L"active_mg_b25_reg1"); }
    void Press(std::initializer_list<int> keys) { Board.Hand().ClickEach(L"S_Knopka%d_T", keys, 0.3f); }
};

}

TEST_F(Region_25_1, AWrongKeyTurnsRedAndLetsAllUp)
{
    Press({1, 1, 3, 2});
    EXPECT_TRUE(Board.Shows(L"S_GreenDown1") && Board.Shows(L"S_GreenDown3") && Board.Shows(L"S_RedDown2"));
    Board.Step(0.3f);
    EXPECT_TRUE(Board.Shows(L"S_GreenUp1") && Board.Shows(L"S_GreenUp2"));
    EXPECT_EQ(Board.Ran(L"a_wrong_minigame_Back_25_reg_1"), 1);
    Board.Solve();
    Board.Run(L"a_reload_minigame");
    Board.Solve();
    EXPECT_EQ(Board.Ran(Win), 1);
    EXPECT_EQ(Board.CountProblems(), 0);
}

TEST_F(Region_25_1, TheCallLetsAllUpAndLightsThemInTheirOrderWhileNoPressIsRead)
{
    Press({1, 3});
    Board.Click(L"TM_B25R1KnopkaUp");
    EXPECT_FALSE(Board.Shows(L"S_GreenDown1") || Board.Shows(L"S_GreenDown3"));
    Board.Step(0.1f);
    for (const int key : {3, 5, 7, 2, 4, 6, 8})
    {
        const std::wstring lit = L"S_GreenUp" + std::to_wstring(key);
        EXPECT_FALSE(Board.Shows(lit)) << key;
        Board.Step(0.5f);
        EXPECT_TRUE(Board.Shows(lit)) << key;
    }
    Board.Hand().ClickAtOnce(L"S_Knopka1_T");
    Press({3, 5, 7, 2, 4, 6, 8});
    EXPECT_EQ(Board.Ran(Win), 0);
    Board.Step(0.5f);
    Board.Solve();
    EXPECT_EQ(Board.Ran(Win), 1);
}

TEST_F(Region_25_1, ASkipDuringAWrongPressLeavesAllKeysDown)
{
    Board.Click(L"S_Knopka2_T");
    Board.Run(L"a_skip");
    Board.Step(1);
    EXPECT_TRUE(Board.Shows(L"S_GreenDown2") && Board.Shows(L"S_GreenDown8"));
    EXPECT_EQ(Board.Ran(Win), 0);
}
