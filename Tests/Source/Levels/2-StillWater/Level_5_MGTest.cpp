#include "Levels/2-StillWater/Level_5_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

#include <cmath>

using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

constexpr auto File = L"Back_5_MG.xml", Active = L"B5_MG_is_active";
constexpr auto Won = L"B5_MG_comdlete", Taken = L"B5_MG_add_predm";
constexpr auto Magnet = L"A_B5Magnet", Knocker = L"F_B5DvernoiMolotochek";

struct Level_5_MG : testing::Test
{
    SceneBench<CLevel_5_MG> Crane{File};

    Level_5_MG() { Crane.StartWith(Active); }

    Vec3 PlaceOf(const std::wstring& model) { return Crane.Hand().PivotOf(model); }
    bool Sticks(const std::wstring& model) { return Distance2D(PlaceOf(model), PlaceOf(Magnet)) < 60; }
    void LiftPans()
    {
        DropMagnetOver(L"A_B5mgGarbage20");
        Crane.Step(0.5f);
    }
    void DropMagnetOver(const std::wstring& model) // in one frame, so that it takes nothing on its way
    {
        const Vec3 grip{0, 0, 50};
        Crane.Drag(PlaceOf(Magnet) + grip, PlaceOf(model) + Vec3{0, 0, 80} + grip, 1);
    }
};

TEST_F(Level_5_MG, ItsSolutionWinsOnceAndGivesTheKnockerOnce)
{
    Crane.Solve();
    Crane.Click({0, 0});
    EXPECT_EQ(PlaceOf(Magnet), (Vec3{24, 0, -9}));
    EXPECT_EQ(Crane.Ran(Won), 1);
    EXPECT_EQ(Crane.Ran(Taken), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, testing::ElementsAre(L"B5_MG"));
    EXPECT_EQ(Crane.CountProblems(), 0);
}

TEST_F(Level_5_MG, AMagnetThatIsLetGoOverTheKnockerWinsTooAndAResetCannotUndoIt)
{
    LiftPans();
    DropMagnetOver(Knocker);
    Crane.Step(1);
    EXPECT_EQ(Crane.Ran(Won), 1);
    Crane.Run(L"a_reload_minigame");
    Crane.Step(1);
    EXPECT_TRUE(Sticks(Knocker));
    Crane.Click({-300, 200});
    EXPECT_EQ(Crane.Ran(Taken), 1);
}

TEST_F(Level_5_MG, OnlyASlowMagnetLiftsJunkAndResetAndCrankDropIt)
{
    constexpr auto junk = L"A_B5mgGarbage01";
    const Vec3 start = PlaceOf(Magnet), home = PlaceOf(junk), grip{0, 0, 50};
    DropMagnetOver(junk);
    Crane.Drag(PlaceOf(Magnet) + grip, start + grip, 1);
    Crane.Step(1);
    EXPECT_EQ(PlaceOf(junk), home);

    for (const wchar_t* list : {L"a_reload_minigame", L"B5_MG_let_go"})
    {
        DropMagnetOver(junk);
        Crane.Step(0.3f);
        EXPECT_TRUE(Sticks(junk));
        Crane.Run(list);
        Crane.Step(1);
        EXPECT_EQ(PlaceOf(junk), home);
        EXPECT_EQ(PlaceOf(Magnet), start) << "It would catch it again";
    }
    EXPECT_EQ(Crane.Ran(Won), 0);
}

TEST_F(Level_5_MG, TheKnockerComesOnlyWhenThePansAreOffItAndSheHasSeenIt)
{
    DropMagnetOver(Knocker);
    Crane.Step(0.6f);
    EXPECT_TRUE(Sticks(L"A_B5mgGarbage20") && Sticks(L"A_B5mgGarbage22"));
    EXPECT_FALSE(Sticks(Knocker));
    Crane.Step(1);
    EXPECT_EQ(Crane.Ran(Won), 1);
}

TEST_F(Level_5_MG, AClickWhileTheCatchIsShownTakesIt)
{
    CHand hand = Crane.Hand();
    LiftPans();
    hand.MoveTo(PlaceOf(Magnet) + Vec3{0, 0, 50});
    hand.Press();
    hand.MoveTo(PlaceOf(Knocker) + Vec3{0, 0, 130});
    ASSERT_TRUE(hand.WaitFor([&] { return Crane.Ran(Won) == 1; }));
    hand.Release();
    hand.Click(Knocker);
    EXPECT_EQ(PlaceOf(Magnet), (Vec3{24, 0, -9}));
    EXPECT_EQ(Crane.Ran(Taken), 1);
}

TEST_F(Level_5_MG, TheMagnetStaysWhereItCanBeTakenAgain)
{
    const Vec3 grip{0, 0, 50}, start = PlaceOf(Magnet);
    for (const Vec3 corner : {Vec3{-500, 0, -380}, {500, 0, 380}})
    {
        Crane.Drag(PlaceOf(Magnet) + grip, corner, 1);
        const Vec3 place = PlaceOf(Magnet);
        EXPECT_LT(std::abs(place.x), 460);
        EXPECT_GT(place.z, -170);
        EXPECT_LT(place.z, 200);
        Crane.Drag(place + grip, start + grip, 1);
        EXPECT_EQ(PlaceOf(Magnet), start);
    }
}

TEST_F(Level_5_MG, AMagnetThatLiesOnTheJunkLiftsIt)
{
    constexpr auto pan = L"A_B5mgGarbage20";
    const Vec3 grip{0, 0, 50};
    Crane.Drag(PlaceOf(Magnet) + grip, PlaceOf(pan) + grip, 1);
    Crane.Step(0.5f);
    EXPECT_TRUE(Sticks(pan));
}

TEST_F(Level_5_MG, AMagnetThatIsLoweredWhereItHangsFindsOnlyJunk)
{
    const Vec3 grip = PlaceOf(Magnet) + Vec3{0, 0, 50};
    Crane.Drag(grip, grip - Vec3{0, 0, 250}, 150);
    Crane.Step(1);
    EXPECT_TRUE(Sticks(L"A_B5mgGarbage07"));
    EXPECT_EQ(Crane.Ran(Won), 0);
}

TEST_F(Level_5_MG, ASkipWhileTheKnockerFliesUpOrDownGivesItOnce)
{
    for (const int visit : {1, 2})
    {
        LiftPans();
        DropMagnetOver(Knocker);
        const Vec3 home = PlaceOf(Knocker);
        ASSERT_TRUE(Crane.Hand().WaitFor([&] { return PlaceOf(Knocker) != home; }));
        ASSERT_EQ(Crane.Ran(Won), visit - 1);
        if (visit == 2)
        {
            Crane.Run(L"a_reload_minigame");
        }
        Crane.Run(L"B5_MG_skip");
        Crane.Step(0.1f);
        EXPECT_TRUE(Sticks(Knocker));
        Crane.Click({0, 0});
        Crane.Click({0, 0});
        EXPECT_EQ(Crane.Ran(Won), visit);
        EXPECT_EQ(Crane.Ran(Taken), visit);
        Crane.Leave();
        Crane.Start();
    }
}

TEST(Level_5_MGDamaged, WithoutMagnetAndKnockerItCanBeSkipped)
{
    DamagedBench<CLevel_5_MG> crane(File, R"(<Object NameModel="S_Green05_05m"/>
        <Object NameModel="D_Green01_01"/><Object NameModel="A_B5mgGarbage02" Visible="0"/>)");
    crane.StartWith(Active);
    crane.Drag({0, 90}, {200, 0});
    EXPECT_TRUE(crane.Shows(L"A_B5mgGarbage02"));
    crane.Run(L"B5_MG_skip");
    crane.Click({0, 0});
    EXPECT_EQ(crane.Ran(Taken), 1);
}

}
