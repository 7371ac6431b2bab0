#include "Levels/5-FarLight/Level_29_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <numbers>

using kvtmath::Vec3;

namespace {

constexpr auto File = L"Back_29_MG.xml", Won = L"a_win_minigame_B29_MG", Final = L"a_final_anim_B29MG";

TEST(SparkWorks, ABracketSwingsBetweenItsLimits)
{
    SparkWorks works;
    for (const float degrees : {65, -40, 65})
    {
        works.Step(0.334f);
        EXPECT_NEAR(works.GetBracketAngle(1) * 180 / std::numbers::pi, degrees, 0.01);
    }
}

TEST(SparkRoute, ARoundCountsEvenIfItsNinthStepWasMadeByHand)
{
    SparkRoute route;
    route.PutOn(1);
    for (const int order : {2, 3, 4, 5, 6, 7, 0})
    {
        EXPECT_FALSE(route.PassTo(order));
    }
    EXPECT_TRUE(SparkRoute(route).PassTo(1));

    SparkRoute shortCut;
    for (const int order : {0, 1, 2, 7, 0, 1, 2, 3})
    {
        shortCut.PassTo(order);
    }
    EXPECT_FALSE(SparkRoute(shortCut).PassTo(4)) << "1 and 2 came twice";
    shortCut.PutOn(4);
    EXPECT_FALSE(shortCut.PassTo(5)) << "0 1 2 7 0 1 2 3 4 5: still 2 twice";

    SparkRoute byHand;
    for (const int order : {0, 1, 7, 0, 1, 2, 3, 4})
    {
        byHand.PassTo(order);
    }
    byHand.PutOn(5);
    EXPECT_TRUE(byHand.PassTo(6));
}

struct Level_29_MG : testing::Test
{
    SceneBench<CLevel_29_MG> Chest{File};

    Level_29_MG() { Chest.StartWith(L"active_mg_B29MG"); }

    static std::wstring Crystal(int n) { return kvt::Format(L"TM_B29MG1Polojenie%d", n); }
    Vec3 Pin(int n) { return Chest.Hand().PivotOf(kvt::Format(L"S_Kronshteinu%d", n)); }
    bool IsAt(int crystal, const Vec3& place)
    {
        return kvtmath::Distance2D(Chest.Hand().PivotOf(Crystal(crystal)), place) < 0.5f;
    }
    void Move(int crystal, const Vec3& to)
    {
        Chest.Drag(Chest.Hand().PivotOf(Crystal(crystal)), to, 40);
        Chest.Step(1.2f);
    }
};

TEST_F(Level_29_MG, ItsSolutionWinsAndTheSparkGetsRound)
{
    Chest.Solve();
    Chest.Step(0.1f);
    EXPECT_EQ(Chest.Ran(Won), 1);
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B29_MG"));
    Chest.Set(L"active_mg_B29MG", ZoneDone);
    Move(1, {0, 0, 0});
    EXPECT_TRUE(IsAt(1, Pin(1))) << "No input after the win";

    EXPECT_TRUE(Chest.Hand().WaitFor([&] { return Chest.Ran(Final) == 1; }, 40));
    Chest.Step(1);
    EXPECT_NEAR(Chest->GetStaticObject(L"S_2Polojenie2")->GetAngleAxisY(), 0, 0.001);
    EXPECT_EQ(Chest.Ran(Won), 1);
    EXPECT_EQ(Chest.CountProblems(), 0);
}

TEST_F(Level_29_MG, TheSparkGetsRoundAtEveryFrameRate)
{
    for (const float rate : {30.f, 59.94f, 60.f, 75.f, 144.f})
    {
        SparkWorks works;
        for (int i = 0; i < SparkWorks::Count; i++)
        {
            works.Mount(i, i, Pin(i + 1));
        }
        float time = 0;
        while (time < 40 && !works.Step(1 / rate))
        {
            time += 1 / rate;
        }
        EXPECT_LT(time, 20) << rate;
    }
}

TEST_F(Level_29_MG, OnlyTheTwoLongestCrossesMayBeExchanged)
{
    using Order = std::array<int, SparkWorks::Count>; // the bracket of each crystal
    constexpr Order own{0, 1, 2, 3, 4, 5, 6, 7}, exchanged{0, 1, 2, 3, 6, 5, 4, 7};
    const auto goesRound = [&](const Order& order) {
        SparkWorks works;
        for (int crystal = 0; crystal < SparkWorks::Count; crystal++)
        {
            works.Mount(crystal, order[crystal], Pin(order[crystal] + 1));
        }
        constexpr int frames = 40 * 60;
        bool won = false;
        for (int frame = 0; frame < frames && !won; frame++)
        {
            won = works.Step(1 / 60.f);
        }
        return won;
    };
    for (const std::array kind : {std::array{0, 3, 4, 6}, {1, 2, 5, 7}}) // crosses, arms
    {
        std::array brackets = kind;
        do
        {
            Order order = own;
            for (int i = 0; i < std::ssize(kind); i++)
            {
                order[kind[i]] = brackets[i];
            }
            EXPECT_EQ(goesRound(order), order == own || order == exchanged) << testing::PrintToString(order);
        } while (std::ranges::next_permutation(brackets).found);
    }
}

TEST_F(Level_29_MG, ACrystalGoesHomeUnlessAFreeBracketOfItsKindIsNear)
{
    Move(1, Pin(4) + Vec3{9.9f, 0, 0});
    EXPECT_TRUE(IsAt(1, Pin(4)));
    for (const Vec3& place : {Pin(1) + Vec3{10.1f, 0, 0}, Pin(3), Pin(4)})
    {
        Move(5, place);
        EXPECT_TRUE(IsAt(5, SparkWorks::GetHome(4)));
    }
}

TEST_F(Level_29_MG, TakingALooseCrystalDoesNotFreeItsOldBracket)
{
    Move(1, Pin(4));
    Move(1, {0, 0, 0});
    Move(4, Pin(4));
    Move(1, Pin(4));
    EXPECT_TRUE(IsAt(4, Pin(4)));
    EXPECT_TRUE(IsAt(1, SparkWorks::GetHome(0)));
}

// She may carry it by clicks, and need not wait until it has turned upright.
TEST_F(Level_29_MG, ACrystalThatIsClickedOffItsBracketStaysInHerHand)
{
    Move(2, Pin(8));
    Chest.Click(Pin(8));
    Chest.Hand().MoveTo(Pin(2), 25);
    Chest.Click(Pin(2));
    EXPECT_TRUE(IsAt(2, Pin(2)));
}

TEST_F(Level_29_MG, WhileACrystalFliesHomeNoOtherIsTaken)
{
    Chest.Drag(Crystal(1), {0, 0}, 40);
    Chest.Hand().ClickAtOnce(Crystal(5));
    Chest.Hover({0, 0});
    Chest.Step(1.1f);
    EXPECT_TRUE(IsAt(1, SparkWorks::GetHome(0)));
    EXPECT_TRUE(IsAt(5, SparkWorks::GetHome(4)));
}

TEST_F(Level_29_MG, AFingersTapInVainIsSeenBeforeTheCrystalGoesHome)
{
    CGlobalMouseGetInstance2()->SetTouch(true);
    Chest.Click(Crystal(1));
    Chest.Click({0, 20});
    Chest.Step(0.5f);
    EXPECT_TRUE(IsAt(1, {0, 0, 20}));
    Chest.Step(0.6f);
    EXPECT_TRUE(IsAt(1, SparkWorks::GetHome(0)));
}

TEST_F(Level_29_MG, AResetOrASkipTakesTheCrystalFromHerHand)
{
    for (const bool skips : {false, true})
    {
        Chest.Click(Crystal(8));
        Chest.Hover({0, 0});
        Chest.Run(skips ? L"a_skip" : L"a_reload_minigame");
        Chest.Step(0.6f);
        EXPECT_TRUE(IsAt(8, skips ? Pin(8) : SparkWorks::GetHome(7)));
        EXPECT_NEAR(Chest.Hand().PivotOf(L"S_Kristal8_2").z, skips ? 221 : 70, 1);
    }
    EXPECT_EQ(Chest.Ran(Won), 0);
}

TEST(Level_29_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_29_MG> chest(File, R"(<Object NameModel="A_ZasvetOverlaySG"/>
        <Object NameModel="S_2Polojenie2" Visible="0"/><Object TriangleModel="TM_B29MG1Polojenie8"/>)");
    chest.Start();
    chest.Hand().Put(L"TM_B29MG1Polojenie8", {0, 0});
    chest.Run(L"a_skip");
    chest.Step(1);
    EXPECT_TRUE(chest.Shows(L"S_2Polojenie2"));
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B29_MG"));
}

TEST_F(Level_29_MG, ARewardThatComesAfterSheHasLeftLooksForNoCrystal)
{
    CLevel_29_MG left; // its pictures are gone
    const kvtcore::CLogCapture log;
    left.OnActionEvent(L"a_spark_rests_B29MG", 0);
    EXPECT_EQ(log.CountProblems(), 0);
}

}
