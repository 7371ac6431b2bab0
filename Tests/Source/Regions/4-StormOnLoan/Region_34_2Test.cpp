#include "Regions/4-StormOnLoan/Region_34_2.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_34_Hog_reg_2.xml", Active = L"active_mg_H34_reg2", Won = L"a_fin_mg_H34_reg2";

struct Region_34_2 : testing::Test
{
    SceneBench<CRegion_34_2> Door{File};

    void Unlock()
    {
        Door.Set(Active, 1);
        Door.Step(0.6f);
    }
    void Turn(float radius, float degrees)
    {
        Door.Hand().Turn({radius, 24}, L"T_Krug1", degrees);
        Door.Step(0.1f);
    }
    float AngleOf(const wchar_t* ring) { return Door->GetStaticObject(ring)->GetAngleAxisY(); }
};

TEST_F(Region_34_2, ItWaitsForTheKeyAndThenItsSolutionWinsOnce)
{
    Door.Start();
    Turn(50, 90);
    EXPECT_FALSE(Door.Shows(L"S_Krug1"));
    EXPECT_EQ(Door.Played(L"B34Hog_Disk_berem"), 0);

    Door.Set(Active, 1);
    Door.Solve();
    Door.Run(L"a_reload_minigame");
    Door.Step(0.6f);
    Turn(50, 0);
    EXPECT_EQ(Door.Ran(Won), 1);
    EXPECT_EQ(AngleOf(L"S_Krug2"), 0);
    EXPECT_EQ(Door.Played(L"B34Hog_Disk_reset"), 0);
    EXPECT_EQ(Door.CountProblems(), 0);
}

TEST_F(Region_34_2, SixDegreesOffIsNotWholeButFourAre)
{
    Door.Start();
    Unlock();
    Turn(50, -54);
    Turn(108, -126);
    Turn(170, 126);
    EXPECT_EQ(Door.Ran(Won), 0);
    Turn(170, -2);
    EXPECT_EQ(Door.Ran(Won), 1);
}

TEST_F(Region_34_2, AWholeBeeThatHangsAskewGetsARemarkAndNoWin)
{
    Door.Start();
    Unlock();
    Turn(50, 40);
    Turn(108, -40);
    EXPECT_EQ(Door.Ran(L"a_askew_minigame_Back_34_Hog_reg_2"), 0);
    Turn(170, -150);
    EXPECT_EQ(Door.Ran(L"a_askew_minigame_Back_34_Hog_reg_2"), 1);
    EXPECT_EQ(Door.Ran(Won), 0);
}

TEST_F(Region_34_2, AResetTurnsThemBackAndASkipHomeWithoutAWin)
{
    Door.Start();
    Unlock();
    const float start = AngleOf(L"S_Krug3");
    Turn(170, 40);
    Door.Run(L"a_reload_minigame");
    EXPECT_FLOAT_EQ(AngleOf(L"S_Krug3"), start);
    Door.Run(L"a_skip");
    Door.Step(0.6f);
    EXPECT_EQ(AngleOf(L"S_Krug3"), 0);
    EXPECT_EQ(Door.Ran(Won), 0);
}

TEST(Region_34_2Damaged, ARingWithoutModelOrMeshCostsALogLine)
{
    DamagedBench<CRegion_34_2> door(File, R"(<Object NameModel="S_MebelDisk"/>
        <Object NameModel="S_Krug1" Visible="0"/><Object TriangleModel="T_Krug2"/>)");
    door.StartWith(Active);
    door.Drag(L"T_Krug2", {100, 100});
    EXPECT_TRUE(door.Shows(L"S_Krug1"));
}

}
