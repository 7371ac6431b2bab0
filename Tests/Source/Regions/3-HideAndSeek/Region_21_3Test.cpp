#include "Regions/3-HideAndSeek/Region_21_3.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_21_Hog_reg_3.xml", Won = L"a_fin_mg_b21_hog_reg3";
constexpr auto Tar = L"T_Keg01", Anchor = L"T_Keg06"; // the keg with the anchor can go a little to the right

void Light(CSceneBench& cellar)
{
    cellar.Set(L"active_mg_b21_hog_reg3", 1);
    cellar.Set(L"start_mg_H21_reg3", 1);
}

struct Region_21_3 : testing::Test
{
    SceneBench<CRegion_21_3> Cellar{File};

    Region_21_3()
    {
        Light(Cellar);
        Cellar.Start();
    }
    kvtmath::Vec3 PlaceOf(const wchar_t* keg) { return Cellar.Hand().PivotOf(keg); }
    void GripAndPull(const wchar_t* keg, const kvtmath::Vec3& way)
    {
        CHand hand = Cellar.Hand();
        const kvtmath::Vec3 from = hand.PlaceOf(keg);
        hand.MoveTo(from);
        hand.Press();
        hand.MoveTo(from + way, 3);
    }
};

TEST(KegFloor, AKegStopsAtItsNeighbourAndAtTheEndOfItsLaneHoweverHardThePull)
{
    std::array<KegFloor::SOutline, KegFloor::Count> kegs;
    kegs[0] = {.X = {10, 20}, .Z = {10, 20}, .Lane = {4.5f, 100}};
    kegs[1] = {.X = {30, 40}, .Z = {20, 30}};                                       // only touches its way
    kegs[2] = {.X = {50, 60}, .Z = {10, 20}, .AlongX = false, .Lane = {-100, 100}}; // is exactly as wide as it
    KegFloor floor(kegs);
    EXPECT_FLOAT_EQ(floor.Slide(0, {-1e30f, 0, 0}).x, -5);
    EXPECT_FLOAT_EQ(floor.Slide(0, {1e30f, 0, 50}).x, 35);
    EXPECT_FLOAT_EQ(floor.Slide(0, {-3.4f, 0, 0}).x, -4);
    EXPECT_FLOAT_EQ(floor.Slide(0, {-0.4f, 0, 0}).x, -0.4f);

    EXPECT_FLOAT_EQ(floor.Slide(2, {50, 0, -9}).z, -9);
    EXPECT_FALSE(floor.IsWayOutClear());
    floor.Slide(2, {0, 0, -1});
    EXPECT_TRUE(floor.IsWayOutClear());
}

TEST_F(Region_21_3, ItsSolutionWinsOnceAndTheTarGoesToTheRamp)
{
    Cellar.Solve();
    Cellar.Run(L"a_reload_minigame");
    Cellar.Step(1.3f);
    EXPECT_EQ(Cellar.Ran(Won), 1);
    EXPECT_NEAR(PlaceOf(Tar).x, 240, 0.1f);
    EXPECT_FALSE(Cellar.Shows(L"S_Keg01")) << "the script has taken it over";
    EXPECT_TRUE(Cellar.Shows(L"S_Keg06"));
    EXPECT_EQ(Cellar.CountProblems(), 0);
}

TEST_F(Region_21_3, InTheDarkNothingIsDrawnOrMoved)
{
    Cellar.Set(L"start_mg_H21_reg3", 0);
    const float home = PlaceOf(Anchor).x;
    Cellar.Hand().DragBy(Anchor, {50, 0, 0});
    EXPECT_EQ(PlaceOf(Anchor).x, home);
    EXPECT_FALSE(Cellar.Shows(L"S_Keg06"));
}

TEST_F(Region_21_3, AResetEndsTheDragAndPutsTheKegsBack)
{
    const float home = PlaceOf(Anchor).x;
    GripAndPull(Anchor, {50, 0, 0});
    ASSERT_GT(PlaceOf(Anchor).x, home + 40);
    Cellar.Run(L"a_reload_minigame");
    Cellar.Hand().MoveTo({0, 37}, 3);
    Cellar.Hand().Release();
    EXPECT_EQ(PlaceOf(Anchor).x, home);
    Cellar.Solve();
    EXPECT_EQ(Cellar.Ran(Won), 1);
}

TEST_F(Region_21_3, TheOtherKegsStayWhereTheyAreUntilTheCellarHasShut)
{
    Cellar.Hand().DragBy(Anchor, {50, 0, 0});
    const float left = PlaceOf(Anchor).x;
    Cellar.Run(L"a_skip");
    Cellar.Step(1.3f);
    Cellar.Set(L"active_mg_b21_hog_reg3", ZoneDone);
    Cellar.Set(L"start_mg_H21_reg3", ZoneDone);
    Cellar.Step(0.1f);
    EXPECT_TRUE(Cellar.Shows(L"S_Keg06"));
    EXPECT_EQ(PlaceOf(Anchor).x, left);
}

TEST_F(Region_21_3, ASkipInADragLiftsTheTarOverTheOthersAndLeavesTheWinToTheScript)
{
    GripAndPull(Tar, {-2, 0, 0});
    Cellar.Run(L"a_skip");
    Cellar.Step(0.5f);
    EXPECT_GT(PlaceOf(Tar).z, 37);
    Cellar.Step(0.6f);
    EXPECT_NEAR(PlaceOf(Tar).x, 240, 0.1f);
    EXPECT_EQ(Cellar.Ran(Won), 0);
}

TEST(Region_21_3Damaged, WithoutModelsAndPointsItCanStillBeTouchedAndSkipped)
{
    DamagedBench<CRegion_21_3> cellar(File, R"(<Object NameModel="S_H21R3"/>
        <Object NameModel="S_Keg02" Visible="0"/><Object TriangleModel="T_Keg03"/>)");
    Light(cellar);
    cellar.Start();
    EXPECT_TRUE(cellar.Shows(L"S_Keg02"));
    cellar.Hand().DragBy(L"T_Keg03", {0, 0, -50});
    cellar.Run(L"a_skip");
    cellar.Step(1.3f);
    EXPECT_TRUE(cellar.Shows(L"S_Keg02"));
}

}
