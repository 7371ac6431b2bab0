#include "Regions/4-StormOnLoan/Region_34_5.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_34_Hog_reg_5.xml", Active = L"active_mg_H34_reg5", Win = L"a_win_mg_H34_reg5";

}

TEST(Region_34_5, TheFiveFearsOpenItInAnyOrderAndItIsFoundSoAgain)
{
    SceneBench<CRegion_34_5> cupboard(File);
    cupboard.StartWith(Active);
    cupboard.Hand().ClickEach(L"TM_KnopkaUp%d", {9, 5, 6, 2, 5, 8}, 0.05f);
    EXPECT_EQ(cupboard.Ran(Win), 0);
    cupboard.Click(L"TM_KnopkaUp4");
    EXPECT_EQ(cupboard.Ran(Win), 1);

    cupboard.Leave();
    cupboard.Set(Active, ZoneDone);
    cupboard.Start();
    cupboard.Click(L"TM_KnopkaUp2");
    EXPECT_TRUE(cupboard.Shows(L"S_KnopkaDown2"));
    EXPECT_TRUE(cupboard.Shows(L"S_KnopkaUp5"));
    EXPECT_EQ(cupboard.CountProblems(), 0);
}

TEST(Region_34_5, MissingLooksAndAMissingMeshCostALogLineEach)
{
    DamagedBench<CRegion_34_5> cupboard(File, R"(<Object NameModel="S_Ramka"/>
        <Object NameModel="S_KnopkaUp%d" Numbers="1 9" Visible="0"/>
        <Object NameModel="S_KnopkaDown%d" Numbers="1 7" Visible="0"/>
        <Object TriangleModel="TM_KnopkaUp%d" Numbers="2 9"/>)");
    cupboard.StartWith(Active);
    cupboard.Solve();
    EXPECT_EQ(cupboard.Ran(Win), 1);
    EXPECT_EQ(cupboard.CountProblems(), 3);
}
