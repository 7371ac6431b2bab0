#include "Levels/4-StormOnLoan/Level_25_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using kvtmath::Vec3;
using testing::ElementsAre;

namespace {

constexpr auto File = L"Back_25_MG.xml", Active = L"active_minigame_B25_MG", Won = L"a_win_minigame_B25_MG";
const Vec3 Left{-60, 0, 0}, Right{60, 0, 0}, Up{0, 0, 60}, Down{0, 0, -60};

struct Level_25_MG : testing::Test
{
    SceneBench<CLevel_25_MG> Tray{File};

    Level_25_MG() { Tray.StartWith(Active); }

    void Tip(std::initializer_list<Vec3> ways, float pause = 0.6f)
    {
        for (const Vec3& way : ways)
        {
            Tray.Hand().DragBy(L"T_Place_72", way);
            Tray.Step(pause);
        }
    }

    // The cells on which the two coals and the chalk are seen, as row * 100 + column; -1: between cells.
    std::vector<int> Cells()
    {
        std::vector<int> cells(3, -1);
        for (int stone = 0; stone < 3; stone++)
        {
            const Vec3 place = Tray.Hand().PivotOf(kvt::Format(L"A_Kam_sin%d_2", stone + 1));
            for (int i = 0; i < 160; i++)
            {
                if (kvtmath::Distance2D(place, Tray.Hand().PivotOf(kvt::Format(L"T_Place_%.2d", i + 1))) < 0.5f)
                {
                    cells[size_t(stone)] = i / 16 * 100 + i % 16;
                }
            }
        }
        return cells;
    }
    bool IsAtTheStart() { return Cells() == std::vector{705, 404, 709}; }
};

TEST_F(Level_25_MG, ItsSolutionBringsTheChalkToTheHoleAndWinsOnce)
{
    Tray.Solve();
    Tip({Down, Up});
    EXPECT_EQ(Cells()[2], 0);
    EXPECT_EQ(Tray.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B25_MG"));
    EXPECT_EQ(Tray.CountProblems(), 0);
}

TEST_F(Level_25_MG, OnlyALongDragFromTheTrayTipsItAndOnlyOnce)
{
    Tip({{-39, 0, 0}});
    Tray.Drag({-470, 0, 0}, {-200, 0, 0});
    Tray.Step(0.6f);
    EXPECT_TRUE(IsAtTheStart());

    Tray.Hand().DragBy(L"T_Place_72", {-300, 0, 100}, 80); // it outlasts the slide
    Tray.Step(0.6f);
    EXPECT_THAT(Cells(), ElementsAre(702, 402, 708));
    EXPECT_EQ(Tray.Played(L"B25MG_Kameshki_nachinayut_dvigatsya"), 1);
}

TEST_F(Level_25_MG, AChalkThatStopsBesideACoalStartsAllAgain)
{
    Tip({Up, Left, Up});
    ASSERT_FALSE(IsAtTheStart());
    Tip({Left});
    EXPECT_TRUE(IsAtTheStart());
    EXPECT_EQ(Tray.Ran(L"a_smudged_B25MG"), 1);
    EXPECT_EQ(Tray.Played(L"B25MG_Reset"), 0);
}

TEST_F(Level_25_MG, AResetDuringASlidePutsEverythingBack)
{
    Tip({Left});
    Tip({Up}, 0.1f);
    Tray.Run(L"a_reload_minigame");
    Tray.Step(1);
    EXPECT_TRUE(IsAtTheStart());
    Tray.Solve();
    EXPECT_EQ(Tray.Ran(Won), 1);
}

TEST_F(Level_25_MG, ASkipLeavesTheWinToTheScriptAndLastsUntilTheNextVisit)
{
    Tip({Left}, 0.1f);
    Tray.Run(L"a_skip");
    Tray.Step(0.6f);
    Tray.Run(L"a_reload_minigame");
    Tip({Down});
    EXPECT_THAT(Cells(), ElementsAre(702, 402, 0));
    EXPECT_EQ(Tray.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B25_MG"));

    Tray.Leave();
    Tray.Start();
    Tray.Solve();
    EXPECT_EQ(Tray.Ran(Won), 1);
}

TEST(Level_25_MGDamaged, WhatIsLeftIsDrawnAndCanBePlayed)
{
    DamagedBench<CLevel_25_MG> tray(File, R"(<Object NameModel="S_Zaglushka_06"/>
        <Object NameModel="A_Kam_sin1_2" Visible="0"/><Object TriangleModel="T_Place_72"/>)");
    tray.StartWith(Active);
    tray.Solve();
    EXPECT_TRUE(tray.Shows(L"A_Kam_sin1_2"));
    EXPECT_EQ(tray.Ran(Won), 1);
}

}
