#include "Regions/6-ThirteenthStroke/Level_102_reg_Hour.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_102_reg_Hour.xml", Active = L"active_B102Hour", Runs = L"a_runs_B102Hour";
constexpr auto LiesDown = L"a_lies_down_B102Hour", OnItsCork = L"a_on_its_cork_B102Hour";

struct SpareHour : testing::Test
{
    SceneBench<CLevel_102_reg_Hour> Table{File};

    void SetUp() override { Table.StartWith(Active); }
    void Turn(float from, float degrees) // by the end on this side of its middle
    {
        Table.Hand().Turn({from, -127}, {0, -127}, degrees);
        Table.Step(1);
    }
    float Angle() { return Table->GetStaticObject(L"S_GlassFront")->GetAngleAxisY(); }
    float Foot() // of its box, whichever side is the lowest
    {
        return Table->GetTriangleObject(L"T_Glass")->GetAABBox(kvtgame::ESpace::Parent).min.z;
    }
};

TEST_F(SpareHour, RunsOnceItStandsUprightOnTheTable)
{
    const float table = Foot();
    Turn(-100, -84); // by its cork, to the top
    EXPECT_EQ(Table.Ran(Runs), 1);
    EXPECT_FLOAT_EQ(Angle(), 0);
    EXPECT_NEAR(Foot(), table, 4);
    Turn(0, 90);
    EXPECT_FLOAT_EQ(Angle(), 0) << "Nobody lays it down again";
    EXPECT_EQ(Table.Ran(Runs), 1);
    EXPECT_EQ(Table.CountProblems(), 0);
}

TEST_F(SpareHour, OneClickStandsItUpToo)
{
    Table.Click({60, -127});
    EXPECT_EQ(Table.Ran(Runs), 0) << "It takes its time";
    Table.Step(1);
    EXPECT_EQ(Table.Ran(Runs), 1);
}

TEST_F(SpareHour, FallsBackWhenLetGoTooEarlyAndDoesNotStandOnItsCork)
{
    Turn(-100, -40);
    EXPECT_EQ(Table.Ran(LiesDown), 1);
    Turn(-100, 88);
    EXPECT_EQ(Table.Ran(OnItsCork), 1);
    EXPECT_EQ(Table.Ran(Runs), 0);
    Turn(-100, 180);
    EXPECT_EQ(Table.Ran(LiesDown), 2) << "On its other side";
    EXPECT_EQ(Table.Ran(Runs), 0);
    Turn(100, 84);
    EXPECT_EQ(Table.Ran(Runs), 1);
}

}
