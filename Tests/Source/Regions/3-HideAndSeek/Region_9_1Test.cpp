#include "Regions/3-HideAndSeek/Region_9_1.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>

using testing::ElementsAre;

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
    EXPECT_EQ(Table.Played(L"B9_Povorachivaem_disk"), 9);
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

TEST_F(Region_9_1, TheTrailLightsUpAsFarAsItLeadsAndSaysWhere)
{
    Table->SetObjectVisible(L"Reg_2", 1, L"0.0"); // the chart
    Table.Step(2);
    EXPECT_TRUE(Table.Shows(L"S_Line_01") && Table.Shows(L"S_Line_09")); // from the pier to the serpent
    EXPECT_EQ(Table.Ran(L"a_serpent_B11Table"), 0);                      // the chart's own words tell that
    Turn({3});
    Table.Step(2);
    EXPECT_TRUE(Table.Shows(L"S_Line_01") && !Table.Shows(L"S_Line_09"));
    Table.Click(L"TM_Krutilka_03");
    Table.Step(0.2f);
    EXPECT_FALSE(Table.Shows(L"S_Line_01"));
}

// Of all ways in which the pieces can lie, one alone leads past the mug to the lighthouse: the one that wins.
TEST(ChartTrail, OnlyTheDrawnChartLeadsPastTheCocoaToTheLighthouse)
{
    const auto hasMug = [](const ChartTrail::SPart& part) { return part.Disc == 1 && part.Number == 0; };
    std::set<std::array<int, 3>> whole;
    std::set<ChartTrail::End> ends;
    for (int way = 0; way < 27; way++)
    {
        const std::array turned{way / 9, way / 3 % 3, way % 3};
        const ChartTrail trail(turned);
        ends.insert(trail.LeadsTo);
        if (trail.LeadsTo == ChartTrail::End::Lighthouse && std::ranges::any_of(trail.Parts, hasMug))
        {
            whole.insert(turned);
        }
    }
    EXPECT_THAT(whole, ElementsAre(std::array{0, 0, 0}));
    EXPECT_EQ(ends.size(), 5u); // each has a line that is worth hearing
}

TEST(Region_9_1Damaged, ADiscWithoutAPictureStillCounts)
{
    DamagedBench<CRegion_9_1> table(File, R"(<Object NameModel="Reg_2"/>
        <Object NameModel="S_Krutilka_%.2d" Numbers="1 2" Visible="0"/>
        <Object NameModel="S_Line_%.2d" Numbers="1 12" Visible="0"/>
        <Object NameModel="S_Way_1%d" Numbers="1 3" Visible="0"/><Object NameModel="S_Way_2%d" Numbers="1 3" Visible="0"/>
        <Object NameModel="S_Way_3%d" Numbers="1 3" Visible="0"/>
        <Object TriangleModel="TM_Krutilka_%.2d" Numbers="1 3"/>)");
    StartWithChart(table);
    table.Solve();
    EXPECT_EQ(table.Ran(Win), 1);
    EXPECT_EQ(table.CountProblems(), 1);
}
