#include "Levels/5-FarLight/Level_38.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Win = L"a_win_minigame_b38_back";

struct Level_38 : testing::Test
{
    SceneBench<CLevel_38> Room{L"Back_38.xml"};

    void OpenAtlas()
    {
        Room.Set(L"active_minigame_b38_back", 1);
        Room.Set(L"fake_active_minigame_b38_back", 1);
        Room->SetObjectVisible(L"S_Tochka_stat_01", 1);
    }
    void Join(std::initializer_list<int> stars) { Room.Hand().ClickEach(L"T_B38Tochka_%.2d", stars, 0.1f); }
};

}

TEST_F(Level_38, ShutItHearsNeitherClicksNorTheSkipOfACloseUp)
{
    Room.Start();
    Join({1, 9});
    Room.Run(L"a_skip");
    OpenAtlas();
    Room.Solve();
    EXPECT_EQ(Room.Ran(Win), 1);
    EXPECT_EQ(Room.CountProblems(), 0);
}

TEST_F(Level_38, ADeadEndAndTheCloseButtonBothWipeTheStroke)
{
    Room.Start();
    OpenAtlas();
    Join({1, 9, 6, 1});
    EXPECT_EQ(Room.Played(L"B37_Error"), 1);
    EXPECT_EQ(Room.Ran(L"a_wrong_minigame_Back_38"), 1);
    Room.Click(L"T_B38CloseBook");
    EXPECT_EQ(Room.Ran(L"a_out_of_mg_b38"), 0) << "It has not faded yet";
    Room.Step(1.1f);
    Join({2, 8});
    Room.Click(L"T_B38CloseBook");
    EXPECT_EQ(Room.Ran(L"a_out_of_mg_b38"), 1);
    Room.Solve();
    EXPECT_EQ(Room.Ran(Win), 1);
}

TEST_F(Level_38, OnlyALineThatIsNotYetDrawnLeadsOnAndTheFloatGoesWithIt)
{
    Room.Start();
    OpenAtlas();
    Join({1, 7, 9, 1, 3});
    EXPECT_EQ(Room.DrawnNumbers(L"S_Linija_"), std::vector{14});
    EXPECT_EQ(Room.Hand().PivotOf(L"S_Ring"), Room.Hand().PivotOf(L"S_Tochka_prisodinit_09"));
    Room.Run(L"a_reload_minigame");
    EXPECT_TRUE(Room.DrawnNumbers(L"S_Linija_").empty());
}
