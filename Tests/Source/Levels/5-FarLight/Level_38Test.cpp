#include "Levels/5-FarLight/Level_38.h"

#include "Benches/SceneBench.h"
#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Math/Angles.h"

#include <cmath>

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
    Room.Step(1.1f);
    Join({2, 8});
    Room.Click(L"T_B38CloseBook");
    EXPECT_EQ(Room.Ran(L"a_out_of_mg_b38"), 1);
    Room.Solve();
    EXPECT_EQ(Room.Ran(Win), 1);
}

TEST_F(Level_38, AStarToWhichNoLineLeadsIsRefusedAndTheRingStaysWhereSheGotStuck)
{
    Room.Start();
    OpenAtlas();
    Join({1, 9});
    EXPECT_EQ(Room.Ran(L"a_no_line_B38"), 0);
    Join({7});
    EXPECT_EQ(Room.Ran(L"a_no_line_B38"), 1);
    Join({6, 1});
    Room.Step(1.5f);
    ASSERT_TRUE(Room.Shows(L"S_Ring"));
    EXPECT_EQ(SPiece{Room->GetStaticObject(L"S_Ring")}.GetPositionXZ(),
              SPiece{Room->GetStaticObject(L"S_Tochka_prisodinit_01")}.GetPositionXZ());
}

// Three clicks on its left half lay each star of the chart as the one in the sky. Then it stays.
TEST_F(Level_38, TheChartTurnsByTheHalfThatIsClickedUntilItLiesLikeTheSky)
{
    Room.Start();
    OpenAtlas();
    const kvtmath::Vec3 middle = Room.Hand().PivotOf(L"S_Chart"), left{-90, 0, 0}, right{90, 0, 0};
    const auto eighths = [&] {
        Room.Step(2);
        return std::lround(Room->GetStaticObject(L"S_Chart")->GetAngleAxisY() / (kvtmath::FullTurn / 8));
    };
    Room.Click(middle + right);
    EXPECT_EQ(eighths(), -1);
    for (int i = 0; i < 3; i++)
    {
        Room.Click(middle + left);
    }
    EXPECT_EQ(eighths(), 2);
    EXPECT_FALSE(Room.Shows(L"S_ChartFits"));
    Room.Click(middle + left);
    EXPECT_EQ(eighths(), 3);
    EXPECT_TRUE(Room.Shows(L"S_ChartFits"));
    Room.Click(middle + left);
    EXPECT_EQ(eighths(), 3);
    EXPECT_EQ(Room.Ran(L"a_chart_fits_B38"), 1);
}

TEST_F(Level_38, TurnedTheOtherWayRoundTheChartComesToTheSkyToo)
{
    Room.Start();
    OpenAtlas();
    for (int i = 0; i < 5; i++)
    {
        Room.Click(Room.Hand().PivotOf(L"S_Chart") + kvtmath::Vec3{90, 0, 0});
    }
    Room.Step(3);
    EXPECT_EQ(Room.Ran(L"a_chart_fits_B38"), 1);
}

TEST_F(Level_38, TheChartGoesRoundWithHerHandAndRestsOnAStep)
{
    Room.Start();
    OpenAtlas();
    const kvtmath::Vec3 middle = Room.Hand().PivotOf(L"S_Chart");
    Room.Hand().Turn(middle + kvtmath::Vec3{90, 0, 0}, middle, 100);
    Room.Step(2);
    EXPECT_NEAR(Room->GetStaticObject(L"S_Chart")->GetAngleAxisY(), kvtmath::FullTurn / 4, 1e-4);
    EXPECT_EQ(Room.Ran(L"a_chart_fits_B38"), 0);
    Room.Hand().Turn(middle + kvtmath::Vec3{0, 0, 90}, middle, 40);
    Room.Step(2);
    EXPECT_EQ(Room.Ran(L"a_chart_fits_B38"), 1);
}
