#include "Regions/5-FarLight/Region_29_1.h"

#include "Benches/SceneBench.h"
#include "Tavo/Math/Angles.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <ranges>

namespace {

constexpr auto File = L"Back_29_Hog_reg_1.xml", Active = L"active_minigame_h29_r1_mg";
constexpr auto Won = L"a_final_minigame_h29_r1_mg";

TEST(KeyMaze, LetsOutOnlyAtTheGapAndNearlyHalfATurnEitherWay)
{
    for (const float angle : {2.8f, 3.1f, -2.9f, 2.9f + 6.283f})
    {
        EXPECT_TRUE(KeyMaze::LetsOut(KeyMaze::Exit, angle)) << angle;
    }
    EXPECT_FALSE(KeyMaze::LetsOut(KeyMaze::Exit, 2.79f));
    EXPECT_FALSE(KeyMaze::LetsOut(KeyMaze::Exit, 3.11f));
    EXPECT_FALSE(KeyMaze::LetsOut(93, 3));
}

struct Region_29_1 : testing::Test
{
    SceneBench<CRegion_29_1> Lid{File};

    Region_29_1() { Lid.StartWith(Active); }

    kvtmath::Vec3 Key() { return Lid.Hand().PivotOf(L"S_H29Kljuch"); }
};

// How many turns bring the key to the gap, from each place where it may come to lie. Her hand is not exact: a turn
// counts only if it does as well anywhere within 24 degrees.
std::map<int, int> CountTurns(const KeyMaze& maze)
{
    constexpr int step = 4, angles = 360 / step, enough = 24 / step;
    std::map<int, std::vector<int>> rests; // from a node, for each angle
    for (std::vector<int> found{KeyMaze::Start}; !found.empty();)
    {
        const int node = found.back();
        found.pop_back();
        if (!rests[node].empty())
        {
            continue;
        }
        for (int i = 0; i < angles; i++)
        {
            const std::deque<int> way = maze.PlanSlide(node, float(i * step) * kvtmath::Degree);
            rests[node].push_back(way.empty() ? node : way.back());
        }
        found.insert(found.end(), rests[node].begin(), rests[node].end());
    }
    std::map<int, int> turns{{KeyMaze::Exit, 0}};
    for (int count = 1; count < 20; count++)
    {
        const std::map<int, int> before = turns;
        for (const auto& [node, ends] : rests)
        {
            for (int i = 0, run = 0; i < angles + enough; i++)
            {
                run = before.contains(ends[i % angles]) ? run + 1 : 0;
                if (run == enough)
                {
                    turns.emplace(node, count);
                }
            }
        }
    }
    EXPECT_EQ(turns.size(), rests.size()) << "it can be lost for good";
    return turns;
}

TEST_F(Region_29_1, NoTurnIsFatal)
{
    std::vector<kvtmath::Vec3> nodes;
    const auto points = OwnPoints(L"Back_29_Hog_reg_1.KVTP", L"P_SplinePut");
    for (int i = 0; i < points->GetCountPoint(); i++)
    {
        nodes.push_back(points->GetPoint(i, false));
    }
    const std::map<int, int> turns = CountTurns(KeyMaze(std::move(nodes)));
    EXPECT_EQ(turns.at(KeyMaze::Start), 4);
    EXPECT_LE(std::ranges::max(turns | std::views::values), 7);
}

TEST_F(Region_29_1, AResetDuringASlideLeavesItSolvable)
{
    Lid.Hand().Turn({0, 150}, {0, 0}, -66);
    Lid.Step(0.2f);
    Lid.Run(L"a_reload_minigame");
    Lid.Solve();
    Lid.Click({0, 150});
    Lid.Step(1);
    EXPECT_EQ(Lid.Ran(Won), 1);
    EXPECT_EQ(Lid.CountProblems(), 0);
}

TEST_F(Region_29_1, ASkipBringsTheKeyToTheGapFromFarAstrayAndWhileTheLidIsHeldAtItsCentre)
{
    Lid.Hand().Turn({0, 150}, {0, 0}, -60);
    Lid.Step(2);
    Lid.Hover({0, 0});
    Lid.Hand().Press();
    Lid.Hand().MoveTo({100, 50}, 5);
    Lid.Run(L"a_skip");
    Lid.Hand().Release();
    Lid.Step(4.3f); // as long as the script waits
    EXPECT_LT(kvtmath::Distance2D(Key(), {112, 0, 194}), 2);
    EXPECT_EQ(Lid.Ran(Won), 0);
}

TEST(Region_29_1Damaged, WithoutItsPointsItStillTurns)
{
    DamagedBench<CRegion_29_1> lid(File, R"(<Object NameModel="Back_29_Hog_reg_1_02"/>
        <Object TriangleModel="T_PoleIgry"/>)");
    lid.StartWith(Active);
    lid.Hand().DragBy(L"T_PoleIgry", {10, 0, 10});
    lid.Run(L"a_skip");
    lid.Step(5);
    EXPECT_EQ(lid.Played(L"B29Hog_Otpuskaem_krug"), 1);
}

}
