#include "Levels/5-FarLight/Level_42.h"

#include "Benches/SceneBench.h"

namespace {

constexpr auto Clean = L"a_soot_gone_B42";

struct SootyLens : testing::Test
{
    SceneBench<CLevel_42> Room{L"Back_42.xml"};

    void SetUp() override
    {
        Room.Start();
        Room.Open(L"hint", L"B42Soot");
    }
};

TEST_F(SootyLens, SheWipesItAndNotTheRoom)
{
    CHand hand = Room.Hand();
    const auto wipe = [&](float middle) {
        for (float z = 290; z > -40; z -= 60)
        {
            hand.MoveTo({middle - 110, z});
            hand.MoveTo({middle + 110, z}, 10);
        }
    };
    wipe(-400);
    EXPECT_EQ(Room.Ran(Clean), 0);
    wipe(0);
    EXPECT_EQ(Room.Ran(Clean), 1);
    EXPECT_EQ(Room.CountProblems(), 0);
}

TEST_F(SootyLens, IsCleanAfterADozenClicksInOnePlace)
{
    for (const auto& [clicks, times] : {std::pair{3, 0}, {9, 1}})
    {
        for (int click = 0; click < clicks; click++)
        {
            Room.Click({20, 60});
        }
        EXPECT_EQ(Room.Ran(Clean), times);
    }
}

}
