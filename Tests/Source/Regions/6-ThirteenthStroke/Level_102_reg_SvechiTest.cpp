#include "Regions/6-ThirteenthStroke/Level_102_reg_Svechi.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_102_reg_Svechi.xml", Active = L"active_MG_svechi_B102Svechi";
constexpr auto Win = L"a_win_minigame_B102Svechi", FirstPuff = L"a_blown_out_1_B102Svechi",
               Stuck = L"a_stuck_B102Svechi", NoWay = L"a_no_way_B102Svechi";
constexpr float Icing = 3.3f; // seconds

struct Cake : testing::Test
{
    SceneBench<CLevel_102_reg_Svechi> Table{File};

    void SetUp() override
    {
        Table.StartWith(Active);
        Table->SetObjectVisible(L"S_Line_04", true); // the script shows the cake
    }
    void Light(std::initializer_list<int> candles) { Table.Hand().ClickEach(L"T_KrugMG_%.2d", candles, 0.05f); }
    void FinishFirstIcing()
    {
        Light({3, 9, 7, 10, 3, 4, 5, 6, 7, 8, 1, 2, 3});
        Table.Step(Icing);
    }
};

TEST_F(Cake, IsWonWithItsThirdIcing)
{
    Table.Solve();
    EXPECT_EQ(Table.Ran(FirstPuff), 1);
    EXPECT_EQ(Table.Ran(L"a_blown_out_2_B102Svechi"), 1);
    EXPECT_EQ(Table.Ran(Win), 1);
    EXPECT_EQ(Table.Ran(Stuck) + Table.Ran(NoWay), 0);
    EXPECT_EQ(Table.CountProblems(), 0);
}

TEST_F(Cake, TheFlameRunsOnlyTheWayThatTheSecondIcingPoints)
{
    FinishFirstIcing();
    Light({10, 5});
    EXPECT_EQ(Table.Ran(NoWay), 1);
    Light({7, 6, 5, 4, 3, 2, 9, 3});
    EXPECT_EQ(Table.Ran(Stuck), 1);
    Light({5, 10});
    EXPECT_TRUE(Table.Shows(L"S_Connect2_01")) << "The press that wipes a stuck flame begins a new one";
}

TEST_F(Cake, AResetKeepsTheIcingAndAnotherVisitBeginsWithTheFirst)
{
    FinishFirstIcing();
    Light({5, 10});
    Table.Run(L"a_reload_minigame");
    Table.Step(0.1f);
    EXPECT_TRUE(Table.Shows(L"S_Icing_2"));
    EXPECT_FALSE(Table.Shows(L"S_Connect2_01"));

    Table.Leave();
    Table.Start();
    Table.Step(0.1f);
    EXPECT_FALSE(Table.Shows(L"S_Icing_2"));
    FinishFirstIcing();
    EXPECT_EQ(Table.Ran(FirstPuff), 2);
}

TEST_F(Cake, ASkipWhileItIcesItselfEndsWithTheLastIcing)
{
    Light({3, 9, 7, 10, 3, 4, 5, 6, 7, 8, 1, 2, 3});
    Table.Step(1);
    Table.Run(L"a_skip");
    Table.Step(Icing);
    EXPECT_TRUE(Table.Shows(L"S_Icing_3"));
    EXPECT_EQ(Table.Ran(Win), 1);
}

}
