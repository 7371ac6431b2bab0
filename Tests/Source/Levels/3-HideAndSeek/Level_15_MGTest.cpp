#include "Levels/3-HideAndSeek/Level_15_MG.h"

#include "Benches/SceneBench.h"
#include "Objects/source/MaxAnim2.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

constexpr auto File = L"Back_15_MG.xml", Active = L"active_minigame_b15_mg", Won = L"a_complite_minigame_b15_mg";
constexpr auto Mallet = L"A_Molotok2";

struct Level_15_MG : testing::Test
{
    SceneBench<CLevel_15_MG> Hull{File};

    Level_15_MG() { Hull.StartWith(Active); }

    void Tap(std::initializer_list<int> circles, float pause = 0.6f)
    {
        Hull.Hand().ClickEach(L"T_Krug%d", circles, pause);
    }
};

TEST_F(Level_15_MG, TheLastTwoTapsShowTheirNeighbours)
{
    Tap({9});
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Krug"), ElementsAre(8)) << "What is not seen takes no tap";
    Tap({8});
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Krug"), ElementsAre(7, 8, 9, 10));
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Stick"), ElementsAre(11, 13, 14));

    Tap({9, 23, 23, 9}); // the last two change nothing
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Krug"), ElementsAre(7, 8, 9, 10, 12, 21, 22, 23, 24, 34));
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Stick"), ElementsAre(12, 13, 15, 29, 42, 44, 45, 46, 47, 48, 60));
}

TEST_F(Level_15_MG, WhatIsTwoTapsAwayGoesAndIsFoundAgainWithItsKnock)
{
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Knock"), IsEmpty());
    Tap({8, 9});
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Knock"), ElementsAre(1, 1));
    Tap({22, 33});
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Krug"), AllOf(Contains(9), Contains(48), Not(Contains(8)), Not(Contains(10))));
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Knock"), ElementsAre(1, 2, 3));
    Tap({9});
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Krug"), Contains(8));
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Knock"), ElementsAre(1, 1, 2, 3));
}

TEST_F(Level_15_MG, TheThinSpotHasTheLargestRing)
{
    Tap({8, 9, 22, 33});
    const auto width = [this](const wchar_t* ring) { return Hull->GetStaticObject(ring)->GetScale().x; };
    EXPECT_FLOAT_EQ(width(L"S_Krug48"), 1.5f * width(L"S_Krug33"));
}

TEST_F(Level_15_MG, ADampPlaceThatIsSoundIsRemarkedOnce)
{
    Tap({8, 7, 9, 7, 10, 12});
    EXPECT_EQ(Hull.Ran(L"a_damp_minigame_Back_15_MG"), 2);
}

// Where a ring is still hidden, too: also on the thin spot.
TEST_F(Level_15_MG, AKnockBesideTheRingsIsAnsweredAndChangesNothing)
{
    Tap({48, 8});
    Hull.Click({-330, 60});
    EXPECT_TRUE(Hull.Shows(Mallet));
    EXPECT_TRUE(Hull.Shows(L"S_Scuff"));
    EXPECT_EQ(Hull.Ran(L"a_beside_b15_mg"), 2);
    EXPECT_EQ(Hull.Played(L"B15MG_Beside"), 2);
    Hull.Step(1.5f);
    EXPECT_FALSE(Hull.Shows(L"S_Scuff"));
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Krug"), ElementsAre(7, 8, 9, 10));
    EXPECT_EQ(Hull.Ran(Won), 0);
}

// That is how she can tell it without having tapped it.
TEST(HullNet, OnlyTheThinSpotHasNothingButTinksRoundIt)
{
    constexpr int tink = 3;
    for (int circle = 0; circle < HullNet::CircleCount; circle++)
    {
        HullNet net;
        net.Tap(circle);
        int others = 0, tinks = 0;
        for (int other = 0; other < HullNet::CircleCount; other++)
        {
            const bool isNext = other != circle && net.ShowsCircle(other);
            others += isNext;
            tinks += isNext && HullNet::GetKnock(other) == tink;
        }
        EXPECT_EQ(others > 0 && tinks == others, circle == HullNet::ThinSpot) << "Circle " << circle + 1;
    }
}

TEST_F(Level_15_MG, EveryStickIsDrawnBetweenTheCirclesThatItJoins)
{
    const auto around = [](int circle) {
        HullNet net;
        net.Tap(circle);
        return net;
    };
    for (int stick = 0; stick < HullNet::StickCount; stick++)
    {
        kvtmath::Vec3 sum;
        for (int circle = 0; circle < HullNet::CircleCount; circle++)
        {
            if (around(circle).ShowsStick(stick))
            {
                sum = sum + Hull.Hand().PivotOf(kvt::Format(L"S_Krug%d", circle + 1));
            }
        }
        const kvtmath::Vec3 middle = Hull.Hand().PivotOf(kvt::Format(L"S_Stick%d", stick + 1));
        EXPECT_LT(kvtmath::Distance2D(sum, middle + middle), 8) << "Stick " << stick + 1;
    }
}

TEST_F(Level_15_MG, EachPlankHasItsKnockAndTheThinOneWinsOnce)
{
    Tap({8, 10, 12, 25, 24, 34, 49, 48, 48});
    Hull.Run(L"a_skip");
    EXPECT_EQ(Hull.Played(L"B15MG_Stuk_1"), 3);
    EXPECT_EQ(Hull.Played(L"B15MG_Stuk_2"), 2);
    EXPECT_EQ(Hull.Played(L"B15MG_Stuk_3"), 1);
    EXPECT_EQ(Hull.Played(L"B15MG_Stuk_4"), 1);
    EXPECT_EQ(Hull.Played(L"B15MG_Stuk_5_tonkoe_mesto"), 1);
    EXPECT_EQ(Hull.Ran(Won), 1);
    EXPECT_EQ(Hull.Ran(L"a_final_minigame_b15_mg"), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B15_MG"));
    EXPECT_EQ(Hull.CountProblems(), 0);

    Hull.Set(Active, ZoneDone);
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Krug"), IsEmpty());
}

TEST_F(Level_15_MG, TheMalletIsSeenAtTheTapForOneStrike)
{
    EXPECT_FALSE(Hull.Shows(Mallet));
    Tap({8}, 0.1f);
    EXPECT_TRUE(Hull.Shows(Mallet));
    const kvtmath::Vec3 grip = Hull->GetPointObject<CMaxAnim2>(Mallet)->GetModel()->GetPosition3D();
    EXPECT_LT(kvtmath::Distance2D(grip, Hull.PlaceOf(L"T_Krug8")), 160);
    Hull.Step(0.6f);
    EXPECT_FALSE(Hull.Shows(Mallet));
}

TEST_F(Level_15_MG, AResetAndANewVisitBeginAtTheFirstCircle)
{
    Tap({8, 9, 22}, 0.1f);
    Hull.Run(L"a_reload_minigame");
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Krug"), ElementsAre(8));
    EXPECT_FALSE(Hull.Shows(Mallet));

    Tap({8, 7});
    Hull.Run(L"a_skip");
    Hull.Step(0.1f);
    EXPECT_EQ(Hull.Ran(Won), 1);
    Hull.Leave();
    Hull.Start();
    EXPECT_THAT(Hull.DrawnNumbers(L"S_Stick"), IsEmpty());
    Hull.Solve();
    EXPECT_EQ(Hull.Ran(Won), 2);
}

TEST(Level_15_MGDamaged, WithoutMalletAndThinSpotItIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_15_MG> hull(File, R"(<Object NameModel="Back_1"/>
        <Object NameModel="S_Krug9" Visible="0"/><Object TriangleModel="T_Krug8"/>)");
    hull.StartWith(Active);
    hull.Run(L"a_reload_minigame");
    hull.Click(L"T_Krug8");
    EXPECT_TRUE(hull.Shows(L"S_Krug9"));
    hull.Run(L"a_skip");
    hull.Step(0.1f);
    EXPECT_EQ(hull.Ran(Won), 1);
}

}
