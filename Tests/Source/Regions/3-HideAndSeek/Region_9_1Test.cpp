#include "Regions/3-HideAndSeek/Region_9_1.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_9_reg_1.xml", Win = L"a_final_minigame_b9_mg_reg_1";

void StartWithChart(CSceneBench& table)
{
    table.Set(L"active_minigame_b9_mg_reg_1", 1);
    table.Set(L"mouse", L"B9KartaSMetkoOpen", 1);
    table.Start();
}

struct Region_9_1 : testing::Test
{
    SceneBench<CRegion_9_1> Table{File};

    void SetUp() override { StartWithChart(Table); }
    void Turn(std::initializer_list<int> discs) { Table.Hand().ClickEach(L"TM_Krutilka_%.2d", discs, 0.6f); }
};

}

TEST_F(Region_9_1, ADiscComesRoundInThreeTurnsAndTheWinIsToldOnce)
{
    Turn({2, 2, 2});
    Table.Solve();
    Turn({1, 1, 1});
    Table.Run(L"a_skip");
    EXPECT_EQ(Table.Ran(Win), 1);
    EXPECT_EQ(Table.Played(L"B9_Povorachivaem_disk"), 8);
    EXPECT_EQ(Table.CountProblems(), 0);
}

TEST_F(Region_9_1, NothingTurnsWithoutTheChart)
{
    Table.Set(L"mouse", L"B9KartaSMetkoOpen", 0);
    Table.Solve();
    EXPECT_EQ(Table.Played(L"B9_Povorachivaem_disk"), 0);
}

TEST_F(Region_9_1, AResetEndsATurnAndSoundsOnlyIfSomethingWasTurned)
{
    Table.Run(L"a_reload_minigame");
    EXPECT_EQ(Table.Played(L"B9_Reset"), 0);
    Turn({1});
    Table.Click(L"TM_Krutilka_02");
    Table.Run(L"a_reload_minigame");
    Table.Step(1);
    EXPECT_EQ(Table.Played(L"B9_Reset"), 1);
    Table.Solve();
    EXPECT_EQ(Table.Ran(Win), 1);
}

TEST(Region_9_1Damaged, ADiscWithoutAPictureStillCounts)
{
    DamagedBench<CRegion_9_1> table(File, R"(<Object NameModel="Reg_2"/>
        <Object NameModel="S_Krutilka_%.2d" Numbers="1 2" Visible="0"/>
        <Object TriangleModel="TM_Krutilka_%.2d" Numbers="1 3"/>)");
    StartWithChart(table);
    table.Solve();
    EXPECT_EQ(table.Ran(Win), 1);
    EXPECT_EQ(table.CountProblems(), 1);
}
