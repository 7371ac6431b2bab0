#include "Regions/5-FarLight/Region_37_4.h"

#include "Benches/SceneBench.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

using kvtcore::EDraw;

constexpr auto File = L"Back_37_reg_4.xml", Win = L"a_final_minigame_B37_reg_4", Stuck = L"B37_Error";
constexpr auto Line = L"S_Liniya", Point = L"S_Tochka";

struct Region_37_4 : testing::Test
{
    SceneBench<CRegion_37_4> Stone{File};

    void SetUp() override { Stone.Start(); }
    void Trace(std::initializer_list<int> points) { Stone.Hand().ClickEach(L"T_Tochka%d", points, 0.05f); }
    void GetStuck() { Trace({1, 2, 8, 1}); }
    float Alpha() { return Stone->GetStaticObject(L"S_Liniya1")->GetAlpha(); }
    bool CrabIn(const wchar_t* room) { return Stone.Hand().PivotOf(L"S_Chalk") == Stone.Hand().PivotOf(room); }
    int Count(const std::wstring& kind, EDraw how = EDraw::Plain)
    {
        return int(std::ranges::count_if(Stone.Drawn(how), [&](const auto& model) { return model.starts_with(kind); }));
    }
};

}

TEST_F(Region_37_4, FromOneOddRoomToTheOtherItIsWonOnceAndAllIsGreen)
{
    Stone.Solve();
    EXPECT_EQ(Count(Line), 13);
    EXPECT_EQ(Count(Line, EDraw::Color), 13);
    EXPECT_EQ(Count(Point, EDraw::Color), 8);
    Stone.Run(L"a_reload_minigame");
    Stone.Solve();
    EXPECT_EQ(Stone.Ran(Win), 1);
    EXPECT_EQ(Stone.Played(Stuck), 0);
    EXPECT_EQ(Stone.CountProblems(), 0);
}

TEST_F(Region_37_4, OnlyALineThatIsNotYetDrawnLeadsOnUntilAReset)
{
    Trace({3, 7, 5, 3, 1, 8});
    EXPECT_EQ(Count(Line), 2);
    EXPECT_TRUE(Stone.Shows(L"S_Liniya5") && Stone.Shows(L"S_Liniya10"));
    EXPECT_EQ(Count(Point, EDraw::Color), 3);
    EXPECT_EQ(Stone.Hand().PivotOf(L"S_Chalk"), Stone.Hand().PivotOf(L"T_Tochka8")); // the crab
    Stone.Run(L"a_reload_minigame");
    EXPECT_EQ(Count(Line), 0);
    Trace({6, 7});
    EXPECT_TRUE(Stone.Shows(L"S_Liniya7"));
}

TEST_F(Region_37_4, AStuckStrokeFadesAloneWithinASecondAndSheBeginsAnew)
{
    GetStuck();
    EXPECT_EQ(Stone.Played(Stuck), 1);
    EXPECT_EQ(Stone.Ran(L"a_wrong_minigame_Back_37_reg_4"), 1);
    EXPECT_EQ(Count(Line, EDraw::Color), 3);
    EXPECT_EQ(Count(Point, EDraw::Color), 3);
    EXPECT_EQ(Count(Line) + Count(Point), 0);
    Stone.Step(0.4f);
    EXPECT_NEAR(Alpha(), 0.5f, 0.15f);
    Stone.Hand().ClickAtOnce(L"T_Tochka5");
    Stone.Step(0.6f);
    EXPECT_EQ(Count(Point), 8);
    Trace({1, 2});
    EXPECT_EQ(Count(Line), 1);
    EXPECT_EQ(Alpha(), 1);
}

TEST_F(Region_37_4, ASkipInTheFadeShowsTheWholeFigureAndEndsAllInput)
{
    GetStuck();
    Stone.Step(0.4f);
    Stone.Run(L"a_skip");
    Stone.Solve();
    Stone.Step(1);
    EXPECT_EQ(Count(Line), 13);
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
