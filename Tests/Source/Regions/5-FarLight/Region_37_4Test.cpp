#include "Regions/5-FarLight/Region_37_4.h"

#include "Benches/SceneBench.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <set>

namespace {

constexpr auto File = L"Back_37_reg_4.xml", Win = L"a_final_minigame_B37_reg_4", Stuck = L"B37_Error";

struct Region_37_4 : testing::Test
{
    SceneBench<CRegion_37_4> Stone{File};

    void SetUp() override { Stone.Start(); }
    void Trace(std::initializer_list<int> points) { Stone.Hand().ClickEach(L"T_Tochka%d", points, 0.05f); }
    void GetStuck() { Trace({2, 8, 1}); } // in the house: its other door is narrow
    float Alpha() { return Stone->GetStaticObject(L"S_Liniya1")->GetAlpha(); }
    int CountLines()
    {
        const std::vector<std::wstring> drawn = Stone.Drawn();
        return int(std::ranges::count_if(std::set(drawn.begin(), drawn.end()),
                                         [](const std::wstring& model) { return model.starts_with(L"S_Liniya"); }));
    }
};

}

TEST_F(Region_37_4, ThroughTheNarrowDoorsFirstItIsWonOnce)
{
    Stone.Solve();
    EXPECT_EQ(CountLines(), 13);
    Stone.Run(L"a_reload_minigame");
    Stone.Solve();
    EXPECT_EQ(Stone.Ran(Win), 1);
    EXPECT_EQ(Stone.Played(Stuck), 0);
    EXPECT_EQ(Stone.CountProblems(), 0);
}

TEST_F(Region_37_4, OnlyAnOpenDoorToTheNextRoomLeadsOnUntilAReset)
{
    Trace({3, 7, 5, 3, 1, 8});
    EXPECT_EQ(CountLines(), 2);
    EXPECT_TRUE(Stone.Shows(L"S_Liniya5") && Stone.Shows(L"S_Liniya10"));
    Stone.Run(L"a_reload_minigame");
    EXPECT_EQ(CountLines(), 0);
}

TEST_F(Region_37_4, WithTheHouseOnItsBackTheCrabFitsOnlyTheWideDoors)
{
    constexpr auto narrow = L"a_narrow_minigame_Back_37_reg_4";
    Trace({2, 1});
    EXPECT_TRUE(Stone.Shows(L"S_House") && Stone.Shows(L"S_Chalk")); // it is still on its way
    Stone.Step(0.5f);
    EXPECT_TRUE(Stone.Shows(L"S_OldShell") && Stone.Shows(L"S_CrabInHouse"));
    EXPECT_FALSE(Stone.Shows(L"S_House") || Stone.Shows(L"S_Chalk"));
    Trace({8, 7, 5});
    EXPECT_EQ(Stone.Ran(narrow), 2);
    EXPECT_EQ(CountLines(), 3);
    Stone.Step(1);
    EXPECT_EQ(Stone.Hand().PivotOf(L"S_CrabInHouse").x, Stone.Hand().PivotOf(L"T_Tochka8").x); // back in its room
    Trace({2, 5});
    EXPECT_EQ(CountLines(), 5);
    Stone.Run(L"a_reload_minigame");
    EXPECT_TRUE(Stone.Shows(L"S_House") && Stone.Shows(L"S_Chalk"));
    Trace({5, 8, 7}); // through two narrow ones
    EXPECT_EQ(CountLines(), 3);
    EXPECT_EQ(Stone.Ran(narrow), 2);
}

TEST_F(Region_37_4, AtADoorThatIsShutTheCrabKnocksAndStays)
{
    const auto crabIn = [this](const wchar_t* room) {
        return Stone.Hand().PivotOf(L"S_Chalk").x == Stone.Hand().PivotOf(room).x;
    };
    Trace({4});
    Stone.Step(1);
    EXPECT_EQ(Stone.Played(L"B37_Wedge"), 0);
    Trace({3}); // where it has come from
    EXPECT_EQ(Stone.Played(L"B37_Wedge"), 1);
    EXPECT_FALSE(crabIn(L"T_Tochka4"));
    Stone.Step(1);
    EXPECT_TRUE(crabIn(L"T_Tochka4"));
    Trace({7}); // no door leads there
    EXPECT_EQ(Stone.Played(L"B37_Wedge"), 1);
    EXPECT_EQ(CountLines(), 1);
}

TEST_F(Region_37_4, AStuckStrokeFadesWithinASecondAndSheBeginsAnew)
{
    EXPECT_TRUE(Stone.Shows(L"S_Chalk")); // the crab waits
    GetStuck();
    EXPECT_EQ(Stone.Played(Stuck), 1);
    EXPECT_EQ(Stone.Ran(L"a_chimney_minigame_Back_37_reg_4"), 1);
    Stone.Step(0.4f);
    EXPECT_NEAR(Alpha(), 0.5f, 0.15f);
    Stone.Step(0.6f);
    Trace({2, 1});
    EXPECT_EQ(Alpha(), 1);
    Stone.Run(L"a_reload_minigame");
    Stone.Solve();
    EXPECT_EQ(Stone.Ran(Win), 1);
}

TEST_F(Region_37_4, BehindNothingButShutDoorsItIsToldSo)
{
    Trace({5, 7, 6, 5, 8, 7});
    EXPECT_EQ(Stone.Played(Stuck), 1);
    EXPECT_EQ(Stone.Ran(L"a_wrong_minigame_Back_37_reg_4"), 1);
    EXPECT_EQ(Stone.Ran(L"a_chimney_minigame_Back_37_reg_4"), 0);
}

TEST_F(Region_37_4, ASkipInTheFadeShowsTheWholeFigureAndEndsAllInput)
{
    GetStuck();
    Stone.Step(0.4f);
    Stone.Run(L"a_skip");
    Stone.Solve();
    Stone.Step(1);
    EXPECT_EQ(CountLines(), 13);
    EXPECT_EQ(Alpha(), 1);
    EXPECT_EQ(Stone.Ran(Win), 0);
}

TEST(Region_37_4Damaged, ItIsSolvedWithoutItsModels)
{
    DamagedBench<CRegion_37_4> stone(File, R"(<Object NameModel="S_Traektoriya"/>
        <Object TriangleModel="T_Tochka%d" Numbers="1 8"/>)");
    stone.Start();
    stone.Solve();
    EXPECT_EQ(stone.Ran(Win), 1);
}
