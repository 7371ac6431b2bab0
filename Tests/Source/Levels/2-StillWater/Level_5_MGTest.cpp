#include "Levels/2-StillWater/Level_5_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

#include <cmath>
#include <vector>

using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

constexpr auto File = L"Back_5_MG.xml", Active = L"B5_MG_is_active";
constexpr auto Won = L"B5_MG_comdlete", Taken = L"B5_MG_add_predm";
constexpr auto Magnet = L"A_B5Magnet", Knocker = L"F_B5DvernoiMolotochek", Pan = L"A_B5mgGarbage08";
constexpr Vec3 Grip{0, 0, 50}, Middle{24, 0, -9};

struct Level_5_MG : testing::Test
{
    SceneBench<CLevel_5_MG> Crane{File};

    Level_5_MG() { Crane.StartWith(Active); }

    Vec3 PlaceOf(const std::wstring& model) { return Crane.Hand().PivotOf(model); }
    bool Sticks(const std::wstring& model) { return Distance2D(PlaceOf(model), PlaceOf(Magnet)) < 60; }
    std::vector<Vec3> PlacesOfJunk()
    {
        std::vector<Vec3> places;
        for (int i = 1; i <= 22; i++)
        {
            places.push_back(PlaceOf(kvt::Format(L"A_B5mgGarbage%02i", i)));
        }
        return places;
    }
    void DropMagnetOver(const std::wstring& model) // in one frame, so that it takes nothing on its way
    {
        Crane.Drag(PlaceOf(Magnet) + Grip, PlaceOf(model) + Vec3{0, 0, 80} + Grip, 1);
    }
};

TEST_F(Level_5_MG, ItsSolutionWinsOnceAndGivesTheKnockerOnceAndTheJunkGoesBack)
{
    const std::vector<Vec3> heap = PlacesOfJunk();
    Crane.Solve();
    EXPECT_NE(PlacesOfJunk(), heap);
    Crane.Click({0, 0});
    EXPECT_EQ(PlaceOf(Magnet), Middle);
    EXPECT_EQ(Crane.Ran(Won), 1);
    EXPECT_EQ(Crane.Ran(Taken), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, testing::ElementsAre(L"B5_MG"));
    Crane.Step(1);
    EXPECT_EQ(PlacesOfJunk(), heap);
    EXPECT_EQ(Crane.CountProblems(), 0);
}

TEST_F(Level_5_MG, AMagnetThatIsLetGoOverTheKnockerWinsTooAndAResetCannotUndoIt)
{
    DropMagnetOver(Knocker);
    Crane.Step(1);
    EXPECT_EQ(Crane.Ran(Won), 1);
    Crane.Run(L"a_reload_minigame");
    Crane.Step(1);
    EXPECT_TRUE(Sticks(Knocker));
    Crane.Click({-300, 200});
    EXPECT_EQ(Crane.Ran(Taken), 1);
}

TEST_F(Level_5_MG, OnlyASlowMagnetLiftsJunkAndAResetBringsItHome)
{
    constexpr auto junk = L"A_B5mgGarbage03"; // the horseshoe lies by itself
    const Vec3 start = PlaceOf(Magnet), home = PlaceOf(junk);
    DropMagnetOver(junk);
    Crane.Drag(PlaceOf(Magnet) + Grip, start + Grip, 1);
    Crane.Step(1);
    EXPECT_EQ(PlaceOf(junk), home);

    for (const int attempt : {1, 2})
    {
        DropMagnetOver(junk);
        Crane.Step(0.3f);
        EXPECT_TRUE(Sticks(junk)) << attempt;
        Crane.Run(L"a_reload_minigame");
        Crane.Step(1);
        EXPECT_EQ(PlaceOf(junk), home);
        EXPECT_EQ(PlaceOf(Magnet), start) << "It would catch it again";
    }
    EXPECT_EQ(Crane.Ran(Won), 0);
}

TEST_F(Level_5_MG, ThePansComeUpBeforeTheKnockerBelowThem)
{
    DropMagnetOver(Pan);
    Crane.Step(1);
    EXPECT_TRUE(Sticks(Pan));
    EXPECT_EQ(Crane.Ran(Won), 0);
    DropMagnetOver(Knocker);
    Crane.Step(1);
    EXPECT_EQ(Crane.Ran(Won), 1);
}

TEST_F(Level_5_MG, AClickTakesTheCatchOnceItHasBeenShown)
{
    CHand hand = Crane.Hand();
    hand.MoveTo(PlaceOf(Magnet) + Grip);
    hand.Press();
    hand.MoveTo(PlaceOf(Knocker) + Vec3{0, 0, 130});
    ASSERT_TRUE(hand.WaitFor([&] { return Crane.Ran(Won) == 1; }));
    hand.Release();
    hand.ClickAtOnce(Knocker);
    EXPECT_EQ(Crane.Ran(Taken), 0);
    hand.Click(Knocker);
    EXPECT_EQ(PlaceOf(Magnet), Middle);
    EXPECT_EQ(Crane.Ran(Taken), 1);
}

TEST_F(Level_5_MG, AHandThatReachesIntoTheHeapIsAnswered)
{
    constexpr auto answer = L"a_grab_minigame_Back_5_MG";
    Crane.Click(PlaceOf(Magnet) + Grip);
    Crane.Click({-400, 300});
    EXPECT_EQ(Crane.Ran(answer), 0);
    Crane.Click(PlaceOf(Knocker));
    EXPECT_EQ(Crane.Ran(answer), 1);
}

TEST_F(Level_5_MG, TheMagnetStaysWhereItCanBeTakenAgain)
{
    const Vec3 start = PlaceOf(Magnet);
    for (const Vec3 corner : {Vec3{-500, 0, -380}, {500, 0, 380}})
    {
        Crane.Drag(PlaceOf(Magnet) + Grip, corner, 1);
        const Vec3 place = PlaceOf(Magnet);
        EXPECT_LT(std::abs(place.x), 460);
        EXPECT_GT(place.z, -170);
        EXPECT_LT(place.z, 200);
        Crane.Drag(place + Grip, start + Grip, 1);
        EXPECT_EQ(PlaceOf(Magnet), start);
    }
}

TEST_F(Level_5_MG, AMagnetThatLiesOnTheJunkLiftsIt)
{
    constexpr auto kettle = L"A_B5mgGarbage18";
    Crane.Drag(PlaceOf(Magnet) + Grip, PlaceOf(kettle) + Grip, 1);
    Crane.Step(0.8f);
    EXPECT_TRUE(Sticks(kettle));
}

TEST_F(Level_5_MG, AMagnetThatIsLoweredWhereItHangsFindsOnlyJunk)
{
    const Vec3 grip = PlaceOf(Magnet) + Grip;
    Crane.Drag(grip, grip - Vec3{0, 0, 250}, 150);
    Crane.Step(1);
    EXPECT_TRUE(Sticks(L"A_B5mgGarbage19"));
    EXPECT_EQ(Crane.Ran(Won), 0);
}

TEST_F(Level_5_MG, ASkipWhileTheKnockerFliesUpOrDownGivesItOnce)
{
    for (const int visit : {1, 2})
    {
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

TEST_F(Level_5_MG, AScriptCanStartItBeforeTheValueSaysSo)
{
    Crane.Leave();
    Crane.StartWith(Active, 0);
    EXPECT_FALSE(Crane.Shows(Magnet));
    Crane.Run(L"B5_MG_start");
    EXPECT_TRUE(Crane.Shows(Magnet));
    DropMagnetOver(Pan);
    Crane.Step(1);
    EXPECT_TRUE(Sticks(Pan));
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
