#include "Regions/5-FarLight/Region_29_3.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_29_Hog_reg_3.xml", Active = L"active_minigame_h29_r3_mg";
constexpr auto Won = L"a_final_minigame_h29_r3_mg";

struct Region_29_3 : testing::Test
{
    SceneBench<CRegion_29_3> Shelf{File};

    Region_29_3() { Shelf.StartWith(Active); }

    bool Stands(int book, int place)
    {
        return kvtmath::Distance2D(Shelf.Hand().PivotOf(kvt::Format(L"S_Kniga_%.2d", book)),
                                   Shelf.Hand().PivotOf(kvt::Format(L"T_Kniga_%.2d", place))) < 0.5f;
    }
};

TEST_F(Region_29_3, ASecondClickDropsTheChoiceAndSevenSwapsWin)
{
    Shelf.Hand().ClickEach(L"T_Kniga_%.2d", {4, 4}, 0.1f);
    Shelf.Solve();
    EXPECT_EQ(Shelf.Played(L"B29Hog_Knigi_menyayutsya"), 7);
    EXPECT_EQ(Shelf.Ran(Won), 1);
    EXPECT_TRUE(Stands(9, 9));
    EXPECT_EQ(Shelf.CountProblems(), 0);
}

TEST_F(Region_29_3, AResetOrASkipEndsARunningSwap)
{
    for (const bool skips : {false, true})
    {
        Shelf.Hand().ClickEach(L"T_Kniga_%.2d", {1, 9}, 0.7f);
        Shelf.Run(skips ? L"a_skip" : L"a_reload_minigame");
        Shelf.Step(2);
        EXPECT_TRUE(Stands(7, skips ? 7 : 1));
        EXPECT_TRUE(Stands(8, skips ? 8 : 9));
        EXPECT_EQ(Shelf->GetStaticObject(L"S_Kniga_07")->GetScale().x, 1);
    }
    EXPECT_EQ(Shelf.Ran(Won), 0);
}

TEST(Region_29_3Damaged, PlacesWithoutBooksCanBeSwapped)
{
    DamagedBench<CRegion_29_3> shelf(File, R"(<Object NameModel="Reg_____1"/>
        <Object TriangleModel="T_Kniga_01"/><Object TriangleModel="T_Kniga_02"/>)");
    shelf.StartWith(Active);
    shelf.Hand().ClickEach(L"T_Kniga_%.2d", {1, 2}, 2);
    EXPECT_EQ(shelf.Played(L"B29Hog_Knigi_menyayutsya"), 1);
}

}
