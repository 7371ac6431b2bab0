#include "Levels/3-HideAndSeek/Level_23_MG.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

using testing::Each;
using testing::ElementsAre;

namespace {

constexpr auto File = L"Back_23_MG.xml", Active = L"active_mg_b23_mg", Won = L"a_win_mg_b23_mg";
constexpr auto Growing = L"S_GribiSobiraem%d", InBasket = L"S_GribKorzina%d";

struct Level_23_MG : testing::Test
{
    SceneBench<CLevel_23_MG> Greenhouse{File};

    Level_23_MG() { Greenhouse.StartWith(Active); }

    void Pick(std::initializer_list<int> caps, float pause = 1.1f)
    {
        Greenhouse.Hand().ClickEach(L"T_GribiSobiraem%d", caps, pause);
    }
    std::vector<float> Alphas(const wchar_t* pattern)
    {
        std::vector<float> alphas;
        for (int n = 1; n <= 7; n++)
        {
            alphas.push_back(Greenhouse->GetStaticObject(kvt::Format(pattern, n))->GetAlpha());
        }
        return alphas;
    }
};

TEST_F(Level_23_MG, ItsSolutionFillsTheBasketAndWinsOnce)
{
    Greenhouse.Solve();
    Greenhouse.Run(L"a_reload_minigame");
    Pick({1});
    EXPECT_THAT(Alphas(InBasket), Each(1));
    EXPECT_FALSE(Greenhouse.Shows(L"S_GribiSobiraem1"));
    EXPECT_EQ(Greenhouse.Ran(Won), 1);
    EXPECT_EQ(Greenhouse.CountProblems(), 0);
}

TEST_F(Level_23_MG, TheyArePickedOneAfterTheOtherAndNoneTwice)
{
    Pick({2}, 0.25f);
    EXPECT_NEAR(Alphas(Growing)[1], 0.5f, 0.25f);
    EXPECT_THAT(Alphas(InBasket), Each(0)) << "It comes up there only when it has gone here";
    Greenhouse.Hand().ClickAtOnce(L"T_GribiSobiraem3");
    Greenhouse.Step(1);
    EXPECT_THAT(Alphas(InBasket), ElementsAre(0, 1, 0, 0, 0, 0, 0));
    EXPECT_THAT(Alphas(Growing), ElementsAre(1, 0, 1, 1, 1, 1, 1));
    Pick({3, 2});
    EXPECT_THAT(Alphas(Growing), ElementsAre(1, 0, 0, 1, 1, 1, 1));
    EXPECT_THAT(Alphas(InBasket), ElementsAre(0, 1, 1, 0, 0, 0, 0));
    EXPECT_EQ(Greenhouse.Played(L"B23MG_Sryvaem_grib"), 2);
}

TEST_F(Level_23_MG, AnOrdinaryCapIsRemarkedAndStaysAndTheBasketToo)
{
    Pick({5, 2});
    Greenhouse.Click(L"T_Ordinary1");
    Greenhouse.Step(1.1f);
    EXPECT_THAT(Alphas(InBasket), ElementsAre(0, 1, 0, 0, 1, 0, 0));
    EXPECT_TRUE(Greenhouse.Shows(L"S_Ordinary1"));
    EXPECT_EQ(Greenhouse.Ran(L"a_ordinary_B23Glass"), 1);
}

TEST_F(Level_23_MG, OnlyTheDarkShowsWhichGlowAndNotThePointer)
{
    Pick({4});
    EXPECT_FALSE(Greenhouse.Shows(L"S_Mebel1"));
    Greenhouse->SetObjectVisible(L"S_Dark", 1);
    Greenhouse.Step(0.1f);
    EXPECT_TRUE(Greenhouse.Shows(L"S_Mebel1"));
    EXPECT_FALSE(Greenhouse.Shows(L"S_Mebel4")) << "It lies in the basket";

    for (const wchar_t* cap : {L"T_GribiSobiraem1", L"T_Ordinary1"})
    {
        Greenhouse.Hover(cap);
        Greenhouse.Step(0.5f);
        EXPECT_EQ(Greenhouse.Drawn(kvtcore::EDraw::Overlay).size(), 1) << kvt::ToUtf8(cap);
    }
}

TEST_F(Level_23_MG, AResetLetsAllGrowAgain)
{
    Pick({1});
    Pick({2}, 0.2f);
    Greenhouse.Run(L"a_reload_minigame");
    Greenhouse.Step(1);
    EXPECT_THAT(Alphas(Growing), Each(1));
    EXPECT_THAT(Alphas(InBasket), Each(0));
    Greenhouse.Solve();
    EXPECT_EQ(Greenhouse.Ran(Won), 1);
}

TEST_F(Level_23_MG, ASkipLeavesNoneHalfFadedAndTheWinToTheScript)
{
    Pick({4}, 0.7f);
    Greenhouse.Run(L"a_skip");
    Pick({1});
    EXPECT_THAT(Alphas(InBasket), Each(1));
    EXPECT_THAT(Alphas(Growing), Each(0));
    EXPECT_EQ(Greenhouse.Ran(Won), 0);
}

TEST_F(Level_23_MG, ItTakesNoClickBeforeItsTimeNorAfter)
{
    for (const int value : {0, 3})
    {
        Greenhouse.Leave();
        Greenhouse.Set(Active, value);
        Greenhouse.Start();
        Pick({1});
        EXPECT_EQ(Greenhouse.Shows(L"S_GribiSobiraem1"), value == 0);
    }
    EXPECT_EQ(Greenhouse.Played(L"B23MG_Sryvaem_grib"), 0);
}

TEST(Level_23_MGDamaged, WhatIsLeftCanBePickedAndSkipped)
{
    DamagedBench<CLevel_23_MG> greenhouse(File, R"(<Object NameModel="Back_1"/><Object NameModel="S_Korzina"/>
        <Object TriangleModel="T_GribiSobiraem1"/><Object NameModel="S_GribKorzina2" Visible="0"/>)");
    greenhouse.StartWith(Active);
    greenhouse.Click(L"T_GribiSobiraem1");
    EXPECT_EQ(greenhouse.Played(L"B23MG_Sryvaem_grib"), 1);
    greenhouse.Run(L"a_skip");
    greenhouse.Step(1.1f);
    EXPECT_EQ(greenhouse->GetStaticObject(L"S_GribKorzina2")->GetAlpha(), 1);
}

}
