#include "Levels/3-HideAndSeek/Level_21_MG.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

#include <cmath>

using testing::ElementsAre;

namespace {

constexpr auto File = L"Back_21_MG.xml", Won = L"a_win_mg_b21_mg", FathersIn4 = L"a_open_find_odej4_b21mg";

struct Level_21_MG : testing::Test
{
    SceneBench<CLevel_21_MG> Rail{File};

    Level_21_MG() { Rail.Start(); }

    static std::wstring MeshOf(const std::wstring& garment) { return L"TM_B21MG" + garment; }
    void Drag(const std::wstring& garment, const std::wstring& onto, float pause = 1.1f)
    {
        Rail.Drag(MeshOf(garment), MeshOf(onto));
        Rail.Step(pause);
    }
    // Where the five of a kind hang, as columns. One that hangs between two shows as a fraction.
    std::vector<float> Columns(const wchar_t* kind)
    {
        std::vector<float> columns;
        for (int n = 1; n <= 5; n++)
        {
            columns.push_back(std::round(Rail.Hand().PivotOf(kvt::Format(L"S_%s%d", kind, n)).x) / 165 + 3);
        }
        return columns;
    }
    void ExpectSorted()
    {
        EXPECT_THAT(Columns(L"Shspka"), ElementsAre(1, 2, 3, 4, 5));
        EXPECT_THAT(Columns(L"Verx"), ElementsAre(2, 5, 4, 1, 3));
        EXPECT_THAT(Columns(L"Shtanu"), ElementsAre(1, 3, 2, 5, 4));
        EXPECT_THAT(Columns(L"Sapogi"), ElementsAre(4, 2, 5, 3, 1));
    }
};

const auto AsAtFirst = ElementsAre(1, 2, 3, 4, 5);

TEST_F(Level_21_MG, ItsSolutionWinsOnceAndLeavesFathersThingsToTheScript)
{
    Rail.Solve();
    Drag(L"Verx1", L"Verx2");
    Rail.Run(L"a_reload_minigame");
    Rail.Run(L"a_skip");
    Rail.Step(1);
    ExpectSorted();
    EXPECT_EQ(Rail.Ran(FathersIn4), 1);
    EXPECT_EQ(Rail.Ran(Won), 1);
    EXPECT_FALSE(Rail.Shows(L"S_Verx3_2"));
    EXPECT_TRUE(Rail.Shows(L"S_Verx1_2"));
    EXPECT_EQ(Rail.CountProblems(), 0);
}

TEST_F(Level_21_MG, FathersColumnMayBeAnyOther)
{
    for (const auto& [garment, onto] : {std::pair{L"Shspka4", L"Shspka2"},
                                        {L"Verx4", L"Verx1"},
                                        {L"Verx5", L"Verx3"},
                                        {L"Verx3", L"Verx2"},
                                        {L"Shtanu5", L"Shtanu2"},
                                        {L"Shtanu2", L"Shtanu3"},
                                        {L"Shtanu3", L"Shtanu4"},
                                        {L"Sapogi5", L"Sapogi1"},
                                        {L"Sapogi1", L"Sapogi2"},
                                        {L"Sapogi4", L"Sapogi3"},
                                        {L"Sapogi2", L"Sapogi3"}})
    {
        EXPECT_EQ(Rail.Ran(Won), 0);
        Drag(garment, onto);
    }
    EXPECT_EQ(Rail.Ran(L"a_open_find_odej2_b21mg"), 1);
    EXPECT_EQ(Rail.Ran(Won), 1);
}

TEST_F(Level_21_MG, EachColumnThatIsWholeIsHeardButTheLast)
{
    constexpr auto whole = L"a_whole_minigame_Back_21_MG";
    Drag(L"Verx1", L"Verx4"); // Bolt's jersey joins his hat and trousers
    EXPECT_EQ(Rail.Ran(whole), 0);
    Drag(L"Sapogi1", L"Sapogi5");
    EXPECT_EQ(Rail.Ran(whole), 1);
    Rail.Run(L"a_reload_minigame");
    Rail.Solve();
    EXPECT_EQ(Rail.Ran(Won), 1);
    EXPECT_EQ(Rail.Ran(whole), 4) << "The last swap makes two, and has its own list";
}

TEST_F(Level_21_MG, AClickedGarmentStaysInHandUntilTheNextClick)
{
    Rail.Click(MeshOf(L"Verx1"));
    Rail.Step(0.5f);
    EXPECT_TRUE(Rail.Shows(L"S_Verx1_2Zasvet"));
    Rail.Click(MeshOf(L"Verx3"));
    Rail.Hover({0, -260});
    Rail.Step(1.1f);
    EXPECT_THAT(Columns(L"Verx"), ElementsAre(3, 2, 1, 4, 5));
    EXPECT_TRUE(Rail.Shows(L"S_Verx1_2")) << "It is under the lantern now";
    EXPECT_TRUE(Rail.Shows(L"S_Verx3"));
}

TEST_F(Level_21_MG, AClickedGarmentIsPutDownWhereTheNextDragEnds)
{
    Rail.Click(MeshOf(L"Verx1"));
    Drag(L"Verx4", L"Verx5");
    EXPECT_THAT(Columns(L"Verx"), ElementsAre(5, 2, 3, 4, 1));
}

TEST_F(Level_21_MG, DuringASwapNothingIsTaken)
{
    Drag(L"Verx1", L"Verx2", 0.1f);
    Rail.Hand().ClickAtOnce(MeshOf(L"Sapogi3"));
    Rail.Step(1.1f);
    Rail.Click(MeshOf(L"Sapogi4")); // takes it, and puts nothing on it
    EXPECT_THAT(Columns(L"Verx"), ElementsAre(2, 1, 3, 4, 5));
    EXPECT_THAT(Columns(L"Sapogi"), AsAtFirst);
    EXPECT_EQ(Rail.Played(L"B21MG_Berem"), 2);
}

TEST_F(Level_21_MG, AnotherKindOrTheRightButtonSendsItHome)
{
    Drag(L"Verx1", L"Sapogi4");
    Rail.Click(MeshOf(L"Verx2"));
    Rail.Hover(MeshOf(L"Verx5"));
    Rail.Hand().RightClick();
    Rail.Step(1.1f);
    EXPECT_THAT(Columns(L"Verx"), AsAtFirst);
    EXPECT_THAT(Columns(L"Sapogi"), AsAtFirst);
    EXPECT_EQ(Rail.Played(L"B21MG_Otpuskaem"), 2);
}

TEST_F(Level_21_MG, AResetLetsTheSwapEndAndEmptiesTheHand)
{
    Drag(L"Verx1", L"Verx5", 0.3f);
    Rail.Run(L"a_reload_minigame");
    Rail.Step(0.5f);
    EXPECT_GT(Columns(L"Verx")[0], 2);
    Rail.Step(0.5f);
    EXPECT_THAT(Columns(L"Verx"), AsAtFirst);

    Rail.Click(MeshOf(L"Shtanu2"));
    Rail.Run(L"a_reload_minigame");
    Rail.Solve();
    EXPECT_EQ(Rail.Ran(Won), 1);
}

TEST_F(Level_21_MG, ASkipInTheMiddleOfASwapStillSortsByOwner)
{
    Drag(L"Verx1", L"Verx5", 0.3f);
    Rail.Run(L"a_skip");
    Rail.Step(0.6f);
    ExpectSorted();
    EXPECT_EQ(Rail.Ran(FathersIn4), 1);
    EXPECT_EQ(Rail.Ran(Won), 0);
}

TEST_F(Level_21_MG, ASolvedStartOffersFathersThingsOnlyIfNobodyHasYet)
{
    Rail.Set(L"active_b21_mg", ZoneDone);
    for (const int taken : {1, 3, 0})
    {
        Rail.Leave();
        Rail.Set(L"vzyal_odejda_B21MG", taken);
        Rail.Start();
        ExpectSorted();
        EXPECT_EQ(Rail.Ran(FathersIn4), taken == 0);
    }
}

TEST(Level_21_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_21_MG> rail(File, R"(<Object NameModel="S_Perekladina2TenSG"/>
        <Object NameModel="S_Shspka1" Visible="0"/><Object TriangleModel="TM_B21MGVerx1"/>)");
    rail.Start();
    rail.Drag(L"TM_B21MGVerx1", {200, 0});
    rail.Run(L"a_skip");
    rail.Step(0.6f);
    EXPECT_TRUE(rail.Shows(L"S_Shspka1"));
    EXPECT_EQ(rail.Ran(FathersIn4), 1);
}

}
