#include "Levels/BaseLevel.h"
#include "SceneBench.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

TEST(BackLoad, BenchWorks)
{
    SceneBench<CBaseLevel> room(L"Back_1.xml", R"(<Objects>
        <Object NameModel="F_Key" TriangleModel="TF_Key"/><Object TriangleModel="TC_Bell"/></Objects>
        <Logic><Simple Kind="find" Name="Key" Triangle="TF_Key"/><Simple Kind="click" Name="Bell" Triangle="TC_Bell"/></Logic>)");
    room.Start();
    EXPECT_EQ(room.Ran(L"a_back_start"), 1);
    room.Open(L"find", L"Key");
    room.Open(L"click", L"Bell");
    room.Click(L"TC_Bell");
    EXPECT_EQ(room.Ran(L"mc_click_Bell"), 1);
}
