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

void Fly(MothFlight& moth, float seconds, const Vec3& danger, float fearRadius = 250)
{
    constexpr float frame = 0.02f;
    for (float time = 0; time < seconds; time += frame)
    {
        moth.Update(frame, danger, fearRadius);
    }
}

TEST(MothFlight, DartsAwayFromDangerAndComesHomeAgain)
{
    const Vec3 home{100, 0, 0}, danger{140, 0, 0}, nowhere{2048, 0, 2048}, torch{-300, 0, 60};
    MothFlight moth(home);
    Fly(moth, 0.6f, danger);
    EXPECT_LT(moth.GetPosition().x, -100);
    Fly(moth, 30, nowhere);
    EXPECT_LT(kvtmath::Distance2D(moth.GetPosition(), home), 150);
    moth.MoveHome(torch);
    Fly(moth, 30, nowhere);
    EXPECT_LT(kvtmath::Distance2D(moth.GetPosition(), torch), 150);
}

TEST(MothFlight, OnItsPerchItFearsNothingUntilItHasAHomeAgain)
{
    const Vec3 perch{-300, 0, -200}, home{0, 0, 60};
    MothFlight moth(home);
    moth.Perch(perch);
    Fly(moth, 6, perch);
    EXPECT_LT(kvtmath::Distance2D(moth.GetPosition(), perch), 15);
    moth.MoveHome(home);
    Fly(moth, 30, perch, 0);
    EXPECT_LT(kvtmath::Distance2D(moth.GetPosition(), home), 150);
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
    int CountMoths() { return Wall->GetSwarm().CountLeft(); }
    int CountMoths(MothSwarm::EFlock flock) { return Wall->GetSwarm().CountLeft(flock); }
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
    EXPECT_TRUE(Wall.Shows(L"S_Tally15"));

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
    for (; time < 200 && CountMoths() > 0; time += hand.GetFrameTime())
    {
        const float reach = 50 + 350 * std::abs(std::sin(time / 3));
        hand.MoveTo({reach * std::cos(2.7f * time), std::clamp(100 + reach * std::sin(2.7f * time), -120.f, 380.f)});
    }
    EXPECT_EQ(CountMoths(), 0);
    EXPECT_GT(time, 15) << "It is no match for a slow one";
}

TEST_F(Level_5_MG2, TheSockHoldsAFlockWhileANetIsNear)
{
    CHand hand = Wall.Hand();
    hand.Click(L"T_Sock");
    EXPECT_EQ(Wall.Ran(L"a_sock_liked_B5_MG2"), 1);
    hand.MoveTo(L"T_Sock");
    hand.Press();
    hand.Wait(3);
    hand.Release();
    EXPECT_EQ(CountMoths(MothSwarm::OfWool), 5) << "No net gets them out";
    EXPECT_TRUE(Wall.Shows(L"S_SockFull"));

    hand.MoveTo({200, 0});
    hand.Press();
    hand.Wait(1);
    hand.Release();
    EXPECT_FALSE(Wall.Shows(L"S_SockFull"));
    EXPECT_FALSE(Wall.Shows(L"S_Tally6"));

    hand.MoveTo({-90, 220});
    hand.Press();
    hand.Wait(1);
    hand.Release();
    hand.Click(L"T_Sock");
    EXPECT_EQ(CountMoths(MothSwarm::OfWool), 0);
    EXPECT_EQ(Wall.Ran(L"a_sock_full_B5_MG2"), 1);
    Wall.Step(0.1f);
    EXPECT_FALSE(Wall.Shows(L"S_SockFull"));
    EXPECT_TRUE(Wall.Shows(L"S_Tally10"));
    EXPECT_EQ(Wall.Ran(L"a_sock_empty_B5_MG2"), 0) << "Somebody was at home";
    hand.Click(L"T_Sock");
    EXPECT_EQ(Wall.Ran(L"a_sock_empty_B5_MG2"), 1);
}

TEST_F(Level_5_MG2, AFlockSitsWithTheGullAsLongAsHeSnores)
{
    const auto sitting = [this] {
        return std::ranges::count_if(Wall->GetSwarm().GetMoths(), [](const MothSwarm::SMoth& moth) {
            return moth.Flock == MothSwarm::OfSong && moth.IsPerched();
        });
    };
    CHand hand = Wall.Hand();
    hand.MoveTo({-300, -100});
    hand.Press();
    hand.Wait(3);
    hand.Release();
    EXPECT_EQ(CountMoths(MothSwarm::OfSong), 5);
    EXPECT_EQ(Wall.Ran(L"a_net_at_gull_B5_MG2"), 1);

    hand.Click(L"T_Gull");
    Wall.Step(1);
    EXPECT_EQ(sitting(), 0);
    EXPECT_TRUE(Wall.Shows(L"S_GullEye"));
    Wall.Step(10);
    EXPECT_EQ(sitting(), 5);
    EXPECT_FALSE(Wall.Shows(L"S_GullEye"));
}

// It stands in a corner far from the torch, where the others have their home.
TEST(MothSwarm, WhateverFliesAboutComesToANetThatWaits)
{
    const Vec3 corner{-430, 0, 330};
    MothSwarm swarm;
    swarm.Gather();
    for (int frame = 0; frame < 3000; frame++)
    {
        swarm.Update(0.02f, {.Net = corner, .NetLures = true});
        swarm.CatchAround(corner);
    }
    EXPECT_EQ(swarm.CountLeft(MothSwarm::OfLight), 0);
    EXPECT_EQ(swarm.CountLeft(), 10);
}

// Each flutters about a place of its own, and some of these are out of the net's reach.
TEST_F(Level_5_MG2, WhoWaitsAtTheTorchNeedNotChaseTheLastOfAFlock)
{
    CHand hand = Wall.Hand();
    hand.MoveTo({0, 90});
    hand.Press();
    hand.Wait(40);
    EXPECT_EQ(CountMoths(MothSwarm::OfLight), 0);
    EXPECT_EQ(CountMoths(), 10);
}

TEST_F(Level_5_MG2, ANetThatNobodyHoldsCatchesNothing)
{
    Wall.Step(10);
    EXPECT_EQ(CountMoths(), 15);
    EXPECT_EQ(Wall.Ran(L"a_net_let_go_B5_MG2"), 0);

    CHand hand = Wall.Hand();
    hand.MoveTo({0, 90});
    hand.Press();
    hand.Wait(1);
    hand.Release();
    const int left = CountMoths();
    Wall.Step(20);
    EXPECT_EQ(CountMoths(), left);
    EXPECT_EQ(Wall.Ran(L"a_net_let_go_B5_MG2"), 1) << "Once is enough";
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
