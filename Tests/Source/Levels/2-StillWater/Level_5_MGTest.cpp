#include "Levels/2-StillWater/Level_5_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

#include <cmath>
#include <functional>
#include <numeric>
#include <utility>
#include <vector>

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
    std::vector<Vec3> PlacesOfJunk()
    {
        std::vector<Vec3> places;
        for (int i = 1; i <= 22; i++)
        {
            places.push_back(PlaceOf(kvt::Format(L"A_B5mgGarbage%02i", i)));
        }
        return places;
    }
    void DropMagnetOver(const std::wstring& model) { DropMagnetOver(PlaceOf(model)); }
    void DropMagnetOver(const Vec3& place) // in one frame, so that it takes nothing on its way
    {
        Crane.Drag(PlaceOf(Magnet) + Grip, place + Vec3{0, 0, 80} + Grip, 1);
    }
    // All seven things that lie on the knocker, in two loads. The magnet hangs empty, far from it.
    void ClearKnocker()
    {
        const Vec3 place = PlaceOf(Knocker);
        for (int load = 0; load < 2; load++)
        {
            DropMagnetOver(place);
            Crane.Step(0.8f);
            Crane.Drag(PlaceOf(Magnet) + Grip, Aside + Grip, 1);
            Crane.Click(L"T_Crank");
            Crane.Step(1);
        }
    }

    // In two loads at most. It falls down aside.
    void DigOut(const std::wstring& find, const wchar_t* list)
    {
        const Vec3 place = PlaceOf(find) - Vec3{0, 0, 25}; // low enough for what lies before it
        for (int load = 0; load < 2 && Crane.Ran(list) == 0; load++)
        {
            DropMagnetOver(place);
            Crane.Step(0.8f);
            Crane.Drag(PlaceOf(Magnet) + Grip, Vec3{-130, 0, 110} + Grip, 1);
            Crane.Click(L"T_Crank");
            Crane.Step(1);
        }
    }

    static constexpr Vec3 Grip{0, 0, 50}, Aside{130, 0, 110}, RedGrip{501, 0, -58}; // of the crank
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
    ClearKnocker();
    ASSERT_EQ(Crane.Ran(Won), 0);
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

    for (const bool dropped : {false, true})
    {
        DropMagnetOver(junk);
        Crane.Step(0.3f);
        EXPECT_TRUE(Sticks(junk));
        if (dropped)
        {
            Crane.Drag(PlaceOf(Magnet) + Grip, start + Grip, 1);
            Crane.Click(RedGrip);
            Crane.Step(0.1f);
            EXPECT_NE(Crane->GetStaticObject(L"S_Crank")->GetAngleAxisY(), 0);
            Crane.Step(1);
            EXPECT_GT(PlaceOf(junk).x, home.x + 200) << "It falls where the magnet hangs";
            EXPECT_FALSE(Sticks(junk));
        }
        Crane.Run(L"a_reload_minigame");
        Crane.Step(1);
        EXPECT_EQ(PlaceOf(junk), home);
        EXPECT_EQ(PlaceOf(Magnet), start) << "It would catch it again";
    }
    EXPECT_EQ(Crane.Ran(Won), 0);
    EXPECT_EQ(Crane.Ran(L"B5_MG_same_place"), 0);
}

TEST_F(Level_5_MG, AFullMagnetTakesNoMoreAndWhatFallsOnTheKnockerCoversItAgain)
{
    const Vec3 place = PlaceOf(Knocker);
    for (int attempt = 1; attempt <= 3; attempt++)
    {
        const std::vector<Vec3> before = PlacesOfJunk();
        DropMagnetOver(place);
        Crane.Step(2);
        const std::vector<Vec3> after = PlacesOfJunk();
        constexpr float stirring = 3;
        EXPECT_EQ(std::inner_product(before.begin(), before.end(), after.begin(), 0, std::plus<>(),
                                     [=](const Vec3& a, const Vec3& b) { return Distance2D(a, b) > stirring; }),
                  4);
        EXPECT_EQ(Crane.Ran(L"B5_MG_full"), attempt);
        Crane.Click(L"T_Crank");
        Crane.Step(1);
        EXPECT_EQ(Crane.Ran(L"B5_MG_same_place"), attempt);
    }
    EXPECT_LT(Distance2D(PlaceOf(Knocker), place), 3);
    EXPECT_EQ(Crane.Ran(Won), 0);
}

TEST_F(Level_5_MG, UnderKnightAndPansLieFindsThatAreNotTheNails)
{
    for (const auto& [find, list] :
         {std::pair{L"A_B5mgGarbage01", L"B5_MG_knight"}, {L"A_B5mgGarbage02", L"B5_MG_bell"}})
    {
        DigOut(find, list);
        EXPECT_EQ(Crane.Ran(list), 1) << list;
    }
}

TEST_F(Level_5_MG, AClickOnTheKnockerIsAnsweredAsSoonAsItLiesFree)
{
    Crane.Click(PlaceOf(Knocker));
    EXPECT_EQ(Crane.Ran(L"B5_MG_bare_hands"), 0);
    ClearKnocker();
    Crane.Click(PlaceOf(Knocker));
    EXPECT_EQ(Crane.Ran(L"B5_MG_bare_hands"), 1);
    EXPECT_EQ(Crane.Ran(Taken), 0);
}

TEST_F(Level_5_MG, ABellThatHasBeenDugOutAnswersAClickToo)
{
    constexpr auto bell = L"A_B5mgGarbage02", answer = L"B5_MG_bare_bell";
    Crane.Click(PlaceOf(bell));
    EXPECT_EQ(Crane.Ran(answer), 0);
    DigOut(bell, L"B5_MG_bell");
    Crane.Click(PlaceOf(bell));
    EXPECT_EQ(Crane.Ran(answer), 1);
}

TEST_F(Level_5_MG, AClickTakesTheCatchOnceItHasBeenShown)
{
    CHand hand = Crane.Hand();
    ClearKnocker();
    hand.MoveTo(PlaceOf(Magnet) + Grip);
    hand.Press();
    hand.MoveTo(PlaceOf(Knocker) + Vec3{0, 0, 130});
    ASSERT_TRUE(hand.WaitFor([&] { return Crane.Ran(Won) == 1; }));
    hand.Release();
    hand.ClickAtOnce(Knocker);
    EXPECT_EQ(Crane.Ran(Taken), 0);
    hand.Click(Knocker);
    EXPECT_EQ(PlaceOf(Magnet), (Vec3{24, 0, -9}));
    EXPECT_EQ(Crane.Ran(Taken), 1);
}

// They look out from under the pans, and seem free.
TEST_F(Level_5_MG, NailsThatAreHeldDownQuiverUnderTheMagnet)
{
    const Vec3 nails{-392, 0, -212}, rest = PlaceOf(L"S_Nails");
    Crane.Step(2);
    EXPECT_EQ(PlaceOf(L"S_Nails"), rest);
    DropMagnetOver(nails);
    Crane.Step(2);
    EXPECT_NE(PlaceOf(L"S_Nails"), rest);
    EXPECT_EQ(Crane.Ran(L"B5_MG_nails_held"), 1);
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
        ClearKnocker();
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
