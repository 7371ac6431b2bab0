#include "Regions/4-StormOnLoan/Region_16_3.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_16_Hog_reg_3.xml", Active = L"active_mg_H16_reg3", Win = L"a_win_mg_H16_reg3";
constexpr auto Three = L"T_H16Jar3", Five = L"T_H16Jar5", Tub = L"T_H16Pot";

struct Region_16_3 : testing::Test
{
    SceneBench<CRegion_16_3> Bench{File};

    void SetUp() override { Bench.StartWith(Active); }
    void Move(const wchar_t* jar, const wchar_t* to, float seconds = 2)
    {
        Bench.Drag(jar, to);
        Bench.Step(seconds);
    }
    std::vector<std::wstring> Levels()
    {
        std::vector<std::wstring> levels = Bench.Drawn();
        std::erase_if(levels, [](const std::wstring& model) { return model.find(L"_01w") == std::wstring::npos; });
        std::ranges::sort(levels);
        return levels;
    }
};

}

TEST_F(Region_16_3, ItsSolutionWinsOnceAndThenNothingMoves)
{
    Bench.Solve();
    Move(Three, Tub);
    Bench.Run(L"a_reload_minigame");
    EXPECT_THAT(Levels(), ElementsAre(L"A_Jar01_01w03"));
    EXPECT_EQ(Bench.Ran(Win), 1);
    EXPECT_EQ(Bench.CountProblems(), 0);
}

TEST_F(Region_16_3, NothingFlowsOutOfAnEmptyJarOrIntoAFullOne)
{
    Move(Five, Tub);
    Move(Three, Five);
    Move(Three, Tub);
    Move(Three, Five);
    EXPECT_THAT(Levels(), ElementsAre(L"A_Jar01_01w03", L"A_Jar02_01w05"));
    EXPECT_EQ(Bench.Played(L"B16Hog_Vodu_iz_banki_v_banku"), 0);
}

TEST_F(Region_16_3, TheWrongMoonIsAnsweredAndDoesNotWin)
{
    Move(Three, Tub);
    Move(Three, Five);
    EXPECT_EQ(Bench.Ran(L"a_other_moon_H16_reg3"), 1);
    EXPECT_EQ(Bench.Ran(Win), 0);
    Bench.Run(L"a_reload_minigame");
    Bench.Solve();
    EXPECT_EQ(Bench.Ran(Win), 1);
}

TEST_F(Region_16_3, NoJarIsTakenWhileSheReadsTheRecipe)
{
    Bench.Set(L"look_zapiska_H16_reg3", 1);
    Move(Five, Tub);
    EXPECT_THAT(Levels(), IsEmpty());
    Bench.Set(L"look_zapiska_H16_reg3", ZoneDone);
    Move(Five, Tub);
    EXPECT_THAT(Levels(), ElementsAre(L"A_Jar02_01w05"));
}

TEST_F(Region_16_3, AClickedJarHangsUntilTheNextClickOrTheRightButton)
{
    Bench.Click(Five);
    Bench.Hover(Tub);
    Bench.Hand().RightClick();
    Bench.Step(1);
    EXPECT_THAT(Levels(), IsEmpty());
    Bench.Click(Five);
    Bench.Step(1);
    Bench.Click(Tub);
    Bench.Step(2);
    EXPECT_THAT(Levels(), ElementsAre(L"A_Jar02_01w05"));
}

TEST_F(Region_16_3, AResetDuringAFillOrAPourLeavesBothJarsUprightAndInSight)
{
    Move(Five, Tub, 0.3f);
    ASSERT_FALSE(Bench.Shows(L"A_Jar02_01"));
    const int hidden = Bench.Ran(L"a_hide_max2_H16_reg3");
    Bench.Run(L"a_reload_minigame");
    EXPECT_TRUE(Bench.Shows(L"A_Jar02_01"));
    EXPECT_EQ(Bench.Ran(L"a_hide_max2_H16_reg3"), hidden + 1);

    Move(Five, Tub);
    Move(Five, Three, 0.75f);
    ASSERT_THAT(Levels(), ElementsAre(L"A_Jar01_01w03", L"A_Jar02_01w02", L"A_Jar02_01w05"));
    Bench.Run(L"a_reload_minigame");
    EXPECT_THAT(Levels(), IsEmpty());
    EXPECT_EQ(Bench->GetStaticObject(L"A_Jar02_01")->GetAngleAxisY(), 0);
    Bench.Solve();
    EXPECT_EQ(Bench.Ran(Win), 1);
}

TEST(Region_16_3Damaged, WithoutModelsAndEffectsItCanStillBeSolved)
{
    DamagedBench<CRegion_16_3> bench(File, R"(<Object NameModel="ALPHA"/><Object TriangleModel="T_H16Jar3"/>
        <Object TriangleModel="T_H16Jar5"/><Object TriangleModel="T_H16Pot"/>)");
    bench.StartWith(Active);
    bench.Solve();
    EXPECT_EQ(bench.Ran(Win), 1);
}
