#include "Levels/5-FarLight/Level_38_MG.h"

#include "Benches/SceneBench.h"
#include "Tavo/Math/Angles.h"

#include <gmock/gmock.h>

#include <cmath>

using kvtmath::Degree;
using testing::ElementsAre;

namespace {

constexpr auto Win = L"a_win_b38_mg";

// In steps of a degree, as a hand does it. Answers where the rings stand then.
std::vector<long> Turn(RatchetRings& rings, int ring, int degrees)
{
    for (int i = 0; i < std::abs(degrees); i++)
    {
        rings.Turn(ring, degrees > 0 ? Degree : -Degree);
    }
    const auto at = [&](int index) { return std::lround(rings.GetAngle(index) / Degree / 5) * 5 % 360; };
    return {at(0), at(1), at(2)};
}

struct Level_38_MG : testing::Test
{
    SceneBench<CLevel_38_MG> Door{L"Back_38_MG.xml"};

    void SetUp() override { Door.StartWith(L"start_b38_mg"); }
};

}

TEST(RatchetRings, ForwardsARingPushesThoseOutsideItAndBackwardsItLetsGo)
{
    RatchetRings rings;
    EXPECT_THAT(Turn(rings, 0, 80), ElementsAre(125, 135, 105));
    EXPECT_THAT(Turn(rings, 0, 40), ElementsAre(165, 165, 105));
    EXPECT_TRUE(rings.IsEngaged(0));
    EXPECT_THAT(Turn(rings, 0, 330), ElementsAre(135, 135, 135)); // over the top
    EXPECT_THAT(Turn(rings, 0, -30), ElementsAre(105, 135, 135));
    EXPECT_FALSE(rings.IsEngaged(0));
}

TEST(RatchetRings, BackwardsARingPullsThoseInsideIt)
{
    RatchetRings rings;
    EXPECT_THAT(Turn(rings, 2, -350), ElementsAre(45, 115, 115));
    EXPECT_THAT(Turn(rings, 2, -100), ElementsAre(15, 15, 15));
    EXPECT_FALSE(rings.IsNearHome());
    EXPECT_THAT(Turn(rings, 1, -20), ElementsAre(355, 355, 15));
    EXPECT_FALSE(rings.IsNearHome());
    EXPECT_THAT(Turn(rings, 2, -10), ElementsAre(355, 355, 5));
    EXPECT_TRUE(rings.IsNearHome());
}

TEST_F(Level_38_MG, AResetDropsTheRingInHandAndThoseItCarries)
{
    CHand hand = Door.Hand();
    hand.MoveTo({110, 70});
    hand.Press();
    hand.MoveTo({0, 180}, 5);
    hand.MoveTo({-110, 70}, 5);
    ASSERT_TRUE(Door.Shows(L"S_Zamok"));
    Door.Run(L"a_reload_minigame");
    hand.MoveTo({0, -40}, 5);
    hand.Release();
    EXPECT_TRUE(Door.Shows(L"S_ZamokFinish"));

    Door.Solve();
    Door.Run(L"a_skip");
    Door.Step(1);
    EXPECT_EQ(Door.Ran(Win), 1);
    EXPECT_EQ(Door.CountProblems(), 0);
}

TEST_F(Level_38_MG, ASkipLeavesTheWinToTheScriptAndTheNextVisitBeginsAnew)
{
    Door.Run(L"a_skip");
    Door.Solve();
    EXPECT_EQ(Door.Ran(Win), 0);
    Door.Leave();
    Door.Start();
    Door.Solve();
    EXPECT_EQ(Door.Ran(Win), 1);
}
