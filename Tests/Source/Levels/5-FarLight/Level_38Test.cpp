#include "Levels/5-FarLight/Level_38.h"

#include "Benches/SceneBench.h"
#include "Levels/SceneKit/Pieces.h"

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
    Room.Step(1.1f);
    Join({2, 8});
    Room.Click(L"T_B38CloseBook");
    EXPECT_EQ(Room.Ran(L"a_out_of_mg_b38"), 1);
    Room.Solve();
    EXPECT_EQ(Room.Ran(Win), 1);
}

TEST_F(Level_38, ALineIsSeenFromTheStarsAtItsEndsAndTheRingStaysWhereSheGotStuck)
{
    Room.Start();
    OpenAtlas();
    Room.Hover(L"T_B38Tochka_01");
    Room.Step(0.3f);
    EXPECT_TRUE(Room.Shows(L"S_Linija_14") && Room.Shows(L"S_Linija_15"));
    EXPECT_FALSE(Room.Shows(L"S_Linija_01") || Room.Shows(L"S_Ring"));
    Join({1, 9, 6, 1});
    Room.Hover({-400, -300});
    Room.Step(1.5f);
    EXPECT_FALSE(Room.Shows(L"S_Linija_14"));
    ASSERT_TRUE(Room.Shows(L"S_Ring"));
    EXPECT_EQ(SPiece{Room->GetStaticObject(L"S_Ring")}.GetPositionXZ(),
              SPiece{Room->GetStaticObject(L"S_Tochka_prisodinit_01")}.GetPositionXZ());
}
