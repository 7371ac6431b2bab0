#include "Levels/6-ThirteenthStroke/Level_41_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_41_MG.xml", Active = L"active_mg_b41_mg", Won = L"a_win_mg_b41_mg";
constexpr auto TurnSound = L"B41MG_Povorachivaem_treugolnik";

struct Level_41_MG : testing::Test
{
    SceneBench<CLevel_41_MG> Oven{File};

    void Visit(int value = 1) { Oven.StartWith(Active, value); }
    void Turn(std::initializer_list<int> tiles, float pause = 1.1f)
    {
        Oven.Hand().ClickEach(L"T_Pitnashka_%.2d", tiles, pause);
    }
    kvtgame::CStaticObject3D& Tile(int number)
    {
        return *Oven->GetStaticObject(kvt::Format(L"S_Pitnashka_%.2dA", number));
    }
    int CountWrongTiles()
    {
        int wrong = 0;
        for (int number = 1; number <= CLevel_41_MG::TileCount; number++)
        {
            wrong += std::abs(Tile(number).GetAngleAxisY()) > 0.01f || Tile(number).GetScale().x != 1;
        }
        return wrong;
    }
};

TEST_F(Level_41_MG, ItsSolutionMakesTheSunWholeAndWinsOnce)
{
    Visit();
    EXPECT_EQ(CountWrongTiles(), 16);
    Turn({5, 5, 5}); // a full circle
    Oven.Solve();
    Turn({1, 1, 1});
    EXPECT_EQ(CountWrongTiles(), 0);
    EXPECT_EQ(Oven.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B41_MG"));
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(20));
    EXPECT_EQ(Oven.CountProblems(), 0);
}

TEST_F(Level_41_MG, ItsFaceIsHeardOnceWhenItIsWholeBeforeTheRest)
{
    constexpr auto face = L"a_face_B41MG";
    Visit();
    Turn({8, 8, 9, 10, 10, 16});
    EXPECT_EQ(Oven.Ran(face), 0);
    Turn({17});
    EXPECT_EQ(Oven.Ran(face), 1);
    Turn({17, 17, 17});
    EXPECT_EQ(Oven.Ran(face), 1);
    Oven.Run(L"a_reload_minigame");
    Turn({8, 8, 9, 10, 10, 16, 17});
    EXPECT_EQ(Oven.Ran(face), 2);
}

TEST_F(Level_41_MG, TheMeritAllowsTwoMinutesFromTheLastReset)
{
    Visit();
    Oven.Step(120);
    Oven.Solve();
    ASSERT_EQ(Oven.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());

    Oven.Leave();
    Visit();
    Oven.Step(119);
    Turn({3}, 0.4f);
    Oven.Run(L"a_reload_minigame");
    Oven.Step(1);
    Oven.Solve();
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(20));
}

TEST_F(Level_41_MG, ALiftedTileLiesOverTheOthersAndIsSetDownBeforeTheNextIsLifted)
{
    Visit();
    Turn({3}, 0.4f);
    EXPECT_FLOAT_EQ(Tile(3).GetScale().x, 1.3f);
    const std::vector<std::wstring> drawn = Oven.Drawn();
    EXPECT_GT(std::ranges::find(drawn, L"S_PitnashkaTen_03"), std::ranges::find(drawn, L"S_Pitnashka_24A"));
    Oven.Hand().ClickAtOnce(L"T_Pitnashka_04");
    EXPECT_EQ(Tile(4).GetScale().x, 1);
    Turn({4}, 0.4f);
    EXPECT_EQ(Tile(3).GetScale().x, 1);
    EXPECT_FLOAT_EQ(Tile(4).GetScale().x, 1.3f);
    EXPECT_EQ(Oven.Played(TurnSound), 2);
}

TEST_F(Level_41_MG, ASkipSetsALiftedTileDownAtOnceAndLeavesTheWinToTheScript)
{
    Visit();
    Turn({3}, 0.5f);
    Oven.Run(L"a_skip");
    Oven.Step(0.1f);
    EXPECT_EQ(Tile(3).GetScale().x, 1);
    EXPECT_GT(CountWrongTiles(), 0);
    Oven.Run(L"a_reload_minigame");
    Turn({4, 4});
    EXPECT_EQ(CountWrongTiles(), 0);
    EXPECT_EQ(Oven.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B41_MG"));
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
}

TEST_F(Level_41_MG, TheSixTilesWaitForTheStoryAndNeverStayFaint)
{
    for (const int valueAtReturn : {1, 3})
    {
        Visit(0);
        Turn({1});
        EXPECT_EQ(Oven.Played(TurnSound), 0);
        EXPECT_EQ(Tile(8).GetAlpha(), 0);
        Oven.Set(Active, 1);
        Oven.Step(0.25f);
        EXPECT_NEAR(Tile(8).GetAlpha(), 0.5f, 0.1f);

        Oven.Leave();
        Visit(valueAtReturn);
        EXPECT_EQ(Tile(8).GetAlpha(), 1);
        EXPECT_EQ(CountWrongTiles(), valueAtReturn == 1 ? 16 : 0);
        Oven.Leave();
    }
}

TEST(Level_41_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_41_MG> oven(File, R"(<Object NameModel="S_Baza"/>
        <Object NameModel="S_Pitnashka_02A" Visible="0"/><Object TriangleModel="T_Pitnashka_01"/>)");
    oven.StartWith(Active);
    oven.Click(L"T_Pitnashka_01");
    oven.Step(0.5f);
    oven.Run(L"a_skip");
    oven.Step(1);
    EXPECT_TRUE(oven.Shows(L"S_Pitnashka_02A"));
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B41_MG"));
}

}
