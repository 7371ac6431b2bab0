#include "Levels/2-StillWater/Level_5_MG2.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_5_MG2.xml", Active = L"active_mg_B5_MG2", Won = L"a_win_minigame_B5_MG2";

TEST(MothFlight, DartsAwayFromDangerAndComesHomeAgain)
{
    const Vec3 home{100, 0, 0}, danger{140, 0, 0}, nowhere{2048, 0, 2048}, torch{-300, 0, 60};
    MothFlight moth(home);
    for (int frame = 0; frame < 30; frame++)
    {
        moth.Update(0.02f, danger, 250);
    }
    EXPECT_LT(moth.GetPosition().x, -100);
    for (int frame = 0; frame < 1500; frame++)
    {
        moth.Update(0.02f, nowhere, 250);
    }
    EXPECT_LT(kvtmath::Distance2D(moth.GetPosition(), home), 150);
    moth.MoveHome(torch);
    for (int frame = 0; frame < 1500; frame++)
    {
        moth.Update(0.02f, nowhere, 250);
    }
    EXPECT_LT(kvtmath::Distance2D(moth.GetPosition(), torch), 150);
}

struct Level_5_MG2 : testing::Test
{
    SceneBench<CLevel_5_MG2> Wall{File};

    Level_5_MG2()
    {
        Wall.Set(Active, 1);
        Wall.StartWith(L"B5MG2_fakel");
    }

    Vec3 NetPlace() { return Wall.Hand().PivotOf(L"A_Sachok1_01"); }
    long CountMoths() { return std::ranges::count_if(Wall->GetButterflies(), &CLevel_5_MG2::SButterfly::Alive); }
};

TEST_F(Level_5_MG2, ItsSolutionWinsOnceAndOnlyAQuickOneEarnsTheMerit)
{
    Wall.Step(30);
    Wall.Solve();
    Wall.Step(1);
    EXPECT_EQ(Wall.Ran(Won), 1);
    EXPECT_EQ(Wall.Ran(L"a_sound_butterfly_2_B5_MG"), 1);
    EXPECT_EQ(Wall.Ran(L"a_sound_butterfly_3_B5_MG"), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B5_MG2"));
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
    EXPECT_TRUE(Wall.Shows(L"S_JarMoth15"));

    for (int attempt = 0; attempt < 10 && TempPlayer.Achievements.empty(); attempt++) // most are quick enough
    {
        Wall.Leave();
        Wall.Start();
        Wall.Step(30);
        Wall.Run(L"a_reload_minigame");
        EXPECT_EQ(CountMoths(), 15);
        EXPECT_FALSE(Wall.Shows(L"S_JarMoth1"));
        Wall.Solve();
    }
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(19));
    EXPECT_EQ(Wall.CountProblems(), 0);
}

// Round and round the torch, as fast as the net can follow.
TEST_F(Level_5_MG2, AHastyHandFillsTheJarTooOnceTheyAreUsedToIt)
{
    CHand hand = Wall.Hand();
    hand.MoveTo({0, 100});
    hand.Press();
    float time = 0;
    for (; time < 150 && CountMoths() > 0; time += hand.GetFrameTime())
    {
        const float reach = 150 + 250 * std::abs(std::sin(time / 3));
        hand.MoveTo({reach * std::cos(2.7f * time), std::clamp(100 + reach * std::sin(2.7f * time), -120.f, 380.f)});
    }
    EXPECT_EQ(CountMoths(), 0);
    EXPECT_GT(time, 15) << "It is no match for a slow one";
}

// It stands in a corner far from the torch, where the others have their home.
TEST_F(Level_5_MG2, TheLastFourComeToANetThatWaits)
{
    CHand hand = Wall.Hand();
    Vec3 net{0, 0, 100};
    hand.MoveTo({net.x, net.z});
    hand.Press();
    for (float time = 0; time < 300 && CountMoths() > 4; time += hand.GetFrameTime())
    {
        const auto moth = std::ranges::find_if(Wall->GetButterflies(), &CLevel_5_MG2::SButterfly::Alive);
        const Vec3 way = moth->GetPosition() - net;
        net += way * std::min(190 * hand.GetFrameTime() / std::max(kvtmath::Distance2D(way, {}), 1.f), 1.f);
        hand.MoveTo({net.x, std::max(net.z, -120.f)});
    }
    ASSERT_LE(CountMoths(), 4);
    hand.MoveTo({-430, 330}, 240);
    EXPECT_TRUE(hand.WaitFor([this] { return CountMoths() == 0; }));
}

TEST_F(Level_5_MG2, ANetThatNobodyHoldsCatchesNothing)
{
    Wall.Step(10);
    EXPECT_EQ(CountMoths(), 15);
}

TEST_F(Level_5_MG2, TheNetFollowsAHeldButtonButNotOneThatWentDownOnThePanel)
{
    CHand hand = Wall.Hand();
    hand.MoveTo({-200, 0}, 40);
    hand.Drag({0, -300}, {-200, 0}, 40);
    EXPECT_EQ(NetPlace(), (Vec3{100, 0, 200}));

    hand.Press();
    hand.MoveTo({-200, -300}, 60);
    EXPECT_NEAR(kvtmath::Distance2D(NetPlace(), {-200, 0, -120}), 0, 1);
}

TEST_F(Level_5_MG2, ASkipLeavesTheWinToTheScriptAndCannotBeReset)
{
    Wall.Run(L"a_skip");
    Wall.Run(L"a_reload_minigame");
    Wall.Step(1);
    EXPECT_EQ(CountMoths(), 0);
    EXPECT_EQ(Wall.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B5_MG2"));
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
}

TEST(Level_5_MG2Damaged, ANetBeforeTheFirstStartAndMissingModelsDoNoHarm)
{
    DamagedBench<CLevel_5_MG2> wall(File, R"(<Object NameModel="S_Golova_fakela"/>)");
    wall->OnActionEvent(L"del_push_B5Sachok", RunType::Run);
    wall->Update(0.02f, nullptr);
    EXPECT_EQ(wall.Ran(Won), 0);

    wall.StartWith(Active);
    wall.Solve();
    EXPECT_EQ(wall.Ran(Won), 1);
}
}
