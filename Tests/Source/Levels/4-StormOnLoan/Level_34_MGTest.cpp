#include "Levels/4-StormOnLoan/Level_34_MG.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_34_MG.xml", Win = L"a_win_minigame_B34_MG";

struct Level_34_MG : testing::Test
{
    SceneBench<CLevel_34_MG> Floor{File};

    void SetUp() override { Floor.Start(); }
    std::vector<std::wstring> Drawn(const wchar_t* kind)
    {
        std::vector<std::wstring> models = Floor.Drawn();
        std::erase_if(models, [&](const std::wstring& model) { return !model.starts_with(kind); });
        return models;
    }
};

}

TEST(DarkFloor, TheVeryEdgeOfALightIsDark)
{
    DarkFloor floor;
    floor.Light(DarkFloor::GetPoint(0), 40);
    EXPECT_FALSE(floor.IsDark(1));
    EXPECT_TRUE(floor.IsDark(2));
}

TEST(DarkFloor, EachDarkPatchIsPickedAndALargeOneInItsMiddle)
{
    DarkFloor floor;
    for (int cell = 0; cell < DarkFloor::CellCount; cell++)
    {
        const int column = cell % DarkFloor::Columns, row = cell / DarkFloor::Columns;
        const bool isAlone = column == 39 && row == 27, isInPatch = column < 3 && row < 3;
        if (!isAlone && !isInPatch)
        {
            floor.Light(DarkFloor::GetPoint(cell), 1);
        }
    }
    EXPECT_THAT(floor.PickDarkCells(90), ElementsAre(DarkFloor::Columns + 1, DarkFloor::CellCount - 1));
}

// Its candles are dropped exactly on their places.
TEST_F(Level_34_MG, ItsSolutionLeavesNoDarkSpotAndWinsOnce)
{
    EXPECT_EQ(std::ssize(Drawn(L"S_TochkaKrasnaja")), DarkFloor::CellCount);
    Floor.Solve();
    Floor.Drag(L"TM_Podjech_06", L"TM_Podjech_03");
    Floor.Run(L"a_reload_minigame");
    Floor.Step(1);
    EXPECT_THAT(Drawn(L"S_TochkaKrasnaja"), IsEmpty());
    EXPECT_EQ(Floor.Ran(Win), 1);
    EXPECT_EQ(Floor.Ran(L"a_spare_B31Dark"), 1) << "Eleven candles were enough";
    EXPECT_EQ(Floor.Ran(L"a_dark_B31Dark"), 0);
    EXPECT_EQ(Floor.CountProblems(), 0);
}

TEST_F(Level_34_MG, ACandleSendsHomeTheOneWhosePlaceItTakesAndGoesHomeFromBareFloor)
{
    Floor.Drag(L"TM_Svecha_01", L"TM_Podjech_02");
    Floor.Click(L"TM_Svecha_04");
    Floor.Click(L"TM_Podjech_02");
    Floor.Drag(L"TM_Svecha_02", {180, 60});
    Floor.Step(1);
    EXPECT_THAT(Drawn(L"S_Zajennaja"), ElementsAre(L"S_Zajennaja_07"));
    EXPECT_THAT(Drawn(L"S_Cifra"), ElementsAre(L"S_Cifra_3", L"S_Cifra_3", L"S_Cifra_3", L"S_Cifra_2"));
}

TEST_F(Level_34_MG, TheNextCandleCanBeTakenWhileOneFliesHome)
{
    Floor.Drag(L"TM_Svecha_02", {180, 60});
    Floor.Hand().ClickAtOnce(L"TM_Svecha_04");
    EXPECT_EQ(Drawn(L"S_Zajennaja").size(), 2u);
}

// One spot at the rug's upper edge: she sees it by its eyes, also before the last candle stands.
TEST_F(Level_34_MG, TheLastDarkSpotLooksAtHer)
{
    constexpr int places[4][3] = {{8, 6, 13}, {1, 14, 4}, {7, 2, 5}, {16, 9, 11}}; // by stand
    EXPECT_THAT(Drawn(L"S_DarkEyes"), IsEmpty()) << "All is dark";
    size_t eyes = 0;
    for (int stand = 0; stand < 4; stand++)
    {
        for (const int place : places[stand])
        {
            EXPECT_EQ(Floor.Ran(L"a_dark_B31Dark"), 0);
            eyes = Drawn(L"S_DarkEyes").size();
            Floor.Drag(kvt::Format(L"TM_Svecha_%.2d", stand + 1), kvt::Format(L"TM_Podjech_%.2d", place));
            Floor.Step(0.8f);
        }
    }
    EXPECT_EQ(eyes, 1u) << "Before the last candle";
    EXPECT_EQ(Drawn(L"S_DarkEyes").size(), 1u);
    EXPECT_EQ(Floor.Ran(L"a_dark_B31Dark"), 1);
}

TEST_F(Level_34_MG, AResetAlsoEmptiesTheHand)
{
    Floor.Drag(L"TM_Svecha_01", L"TM_Podjech_02");
    Floor.Click(L"TM_Svecha_03");
    Floor.Run(L"a_reload_minigame");
    Floor.Step(1);
    EXPECT_THAT(Drawn(L"S_Zajennaja"), IsEmpty());
    Floor.Solve();
    EXPECT_EQ(Floor.Ran(Win), 1);
}

TEST_F(Level_34_MG, ASkipWithACandleInHandWinsOnce)
{
    Floor.Drag(L"TM_Svecha_04", L"TM_Podjech_06");
    Floor.Click(L"TM_Svecha_02");
    Floor.Run(L"B34_MG_skip");
    Floor.Run(L"a_reload_minigame");
    Floor.Step(2);
    EXPECT_EQ(Drawn(L"S_Zajennaja").size(), 12u);
    EXPECT_EQ(Floor.Ran(Win), 1);
}

TEST(Level_34_MGDamaged, MissingObjectsCostLogLines)
{
    DamagedBench<CLevel_34_MG> floor(File, R"(<Object NameModel="A_Final_effect"/>
        <Object TriangleModel="TM_Svecha_01"/><Object TriangleModel="TM_Podjech_01"/>)");
    floor.Start();
    floor.Drag(L"TM_Svecha_01", L"TM_Podjech_01");
    floor.Step(1);
    EXPECT_EQ(floor.Played(L"B34MG_Stavim_svechu"), 1);
    floor.Run(L"B34_MG_skip");
    floor.Step(1);
}
