#include "Regions/5-FarLight/Region_38_4.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

namespace {

constexpr auto File = L"Back_38_Hog_reg_4.xml", Active = L"start_H38R4_MG", Win = L"a_win_H38R4_MG";
constexpr auto Long = L"T_H38Strelka1", Short = L"T_H38Strelka2";
constexpr auto LongModel = L"S_H38Strelka1", ShortModel = L"S_H38Strelka2";

struct Region_38_4 : testing::Test
{
    SceneBench<CRegion_38_4> Bench{File};

    void SetUp() override
    {
        Bench.StartWith(Active);
        Bench.Step(1.1f);
    }
    void Turn(const wchar_t* hand, float degrees, float seconds = 0.6f)
    {
        Bench.Hand().Turn(hand, hand, degrees);
        Bench.Step(seconds);
    }
    long Degrees(const wchar_t* model)
    {
        return (std::lround(Bench->GetStaticObject(model)->GetAngleAxisY() * 180 / std::numbers::pi) + 720) % 360;
    }
};

}

TEST_F(Region_38_4, ItsSolutionWinsOnceAndThenNothingMoves)
{
    Bench.Solve();
    Turn(Long, 90);
    EXPECT_EQ(Degrees(LongModel), 0);
    EXPECT_EQ(Bench.Ran(Win), 1);
    EXPECT_EQ(Bench.CountProblems(), 0);
}

TEST_F(Region_38_4, EachHandSnapsToTheHoursAndTheShortOneMayStandOneEarly)
{
    Turn(Short, 190); // to 70
    EXPECT_EQ(Degrees(ShortModel), 60);
    Turn(Long, 140); // to 350
    EXPECT_EQ(Degrees(LongModel), 0);
    EXPECT_EQ(Bench.Ran(Win), 0);
    Turn(Short, -20);
    EXPECT_EQ(Degrees(ShortModel), 30);
    EXPECT_EQ(Bench.Ran(Win), 1);
}

// With the long hand up, the short one tells an hour: those of his cards have an answer of their own.
TEST_F(Region_38_4, EachWrongFullHourIsAnswered)
{
    const auto answers = [&] {
        return std::pair(Bench.Ran(L"a_card_minigame_Back_38_Hog_reg_4"),
                         Bench.Ran(L"a_wrong_minigame_Back_38_Hog_reg_4"));
    };
    Turn(Short, 30); // to three
    EXPECT_EQ(answers(), std::pair(0, 0));
    Turn(Long, 150);
    EXPECT_EQ(answers(), std::pair(0, 1));
    Turn(Short, -30); // to four, where it began
    EXPECT_EQ(answers(), std::pair(1, 1));
    Turn(Short, 120);
    EXPECT_EQ(answers(), std::pair(1, 1));
    EXPECT_EQ(Bench.Ran(Win), 1);
}

TEST_F(Region_38_4, WhenOnlyTheLongHandIsSetTheHourIsNotAnswered)
{
    Turn(Long, 150);
    EXPECT_EQ(Degrees(LongModel), 0);
    EXPECT_EQ(Bench.Ran(L"a_card_minigame_Back_38_Hog_reg_4"), 0);
}

TEST_F(Region_38_4, AResetOrSkipDuringASnapEndsIt)
{
    Turn(Long, 50, 0.1f);
    Bench.Run(L"a_reload_minigame");
    Bench.Step(1);
    EXPECT_EQ(Degrees(LongModel), 210);
    Turn(Long, 50, 0.1f);
    Bench.Run(L"a_skip");
    Bench.Step(1);
    EXPECT_EQ(Degrees(LongModel), 0);
    EXPECT_EQ(Degrees(ShortModel), 0);
    EXPECT_EQ(Bench.Ran(Win), 0);
}

TEST_F(Region_38_4, AtASecondVisitTheHandsStandScrambledAtOnce)
{
    Turn(Long, 140);
    Bench.Leave();
    Bench.Start();
    EXPECT_EQ(Degrees(LongModel), 210);
    EXPECT_EQ(Degrees(ShortModel), 240);
}

TEST(Region_38_4Damaged, WithoutHandsItCanBeResetAndSkipped)
{
    DamagedBench<CRegion_38_4> bench(File, R"(<Object NameModel="S_Ciferblat_01_podcausticu"/>)");
    bench.StartWith(Active);
    for (const wchar_t* button : {L"a_reload_minigame", L"a_skip"})
    {
        bench.Run(button);
        bench.Step(1);
        bench.Draws();
    }
}
