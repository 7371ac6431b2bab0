#include "Levels/3-HideAndSeek/Level_20_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

namespace {

constexpr auto File = L"Back_20_MG.xml", Won = L"a_win_minigame_B20MG", NextCupboard = L"a_change_level_B20_MG";
constexpr int Keys = 1, Whale = 2, Pear = 10; // crates of 2 by 1, 5 by 2 and 1 by 1

struct Level_20_MG : testing::Test
{
    SceneBench<CLevel_20_MG> Cart{File};

    Level_20_MG() { Cart.Start(); }

    static std::wstring Crate(int number) { return kvt::Format(L"TM_B20MG_Box_2_%d", number); }
    static std::wstring Cell(int number) { return kvt::Format(L"TM_B20MG_Setka2_%.2d", number); }
    void Put(int crate, const CHand::SSpot& place)
    {
        Cart.Hand().Put(Crate(crate), place);
        Cart.Step(0.6f);
    }
    bool IsAt(int crate, int cell)
    {
        return kvtmath::Distance2D(Cart.Hand().PivotOf(Crate(crate)), Cart.Hand().PivotOf(Cell(cell))) < 0.5f;
    }
    bool IsOnCart(int crate) { return Cart.Hand().PivotOf(Crate(crate)).x < -250; }
};

TEST_F(Level_20_MG, ItsSolutionFillsBothCupboardsAndWinsOnce)
{
    EXPECT_FALSE(Cart.Shows(L"S_Box_1_1")) << "The parcels wait for their turn";
    Cart.Solve();
    Cart.Run(L"a_skip");
    Cart.Step(1);
    EXPECT_EQ(Cart.Ran(NextCupboard), 1);
    EXPECT_EQ(Cart.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, testing::ElementsAre(L"B20_MG"));
    EXPECT_EQ(Cart.CountProblems(), 0);
}

TEST_F(Level_20_MG, WhileACrateFliesHomeNoOtherIsTaken)
{
    Cart.Hand().Put(Crate(Whale), {200, 280});
    Cart.Hand().ClickAtOnce(Crate(Keys));
    EXPECT_FALSE(IsOnCart(Whale));
    Cart.Hover(Cell(61));
    Cart.Step(0.6f);
    EXPECT_TRUE(IsOnCart(Whale));
    EXPECT_TRUE(IsOnCart(Keys));
}

TEST_F(Level_20_MG, ACrateThatIsBlockedGoesBackAndKeepsItsCells)
{
    Put(Keys, Cell(61));
    Put(Whale, Cell(70));
    Put(Whale, Cell(69));
    EXPECT_TRUE(IsAt(Whale, 69)) << "It may take cells that were its own";
    Put(Keys, Cell(62)); // its right half into the whale
    Put(Pear, Cell(61));
    EXPECT_TRUE(IsAt(Keys, 61));
    EXPECT_TRUE(IsOnCart(Pear));
}

TEST_F(Level_20_MG, ACrateThatWouldStickOutGoesToTheCartAndFreesItsCells)
{
    for (const CHand::SSpot& outside : {CHand::SSpot(Cell(3)), CHand::SSpot(Cell(17)), CHand::SSpot(-130, 300)})
    {
        Put(Whale, Cell(11));
        Put(Whale, outside);
        EXPECT_TRUE(IsOnCart(Whale));
    }
    Put(Pear, Cell(11));
    EXPECT_TRUE(IsAt(Pear, 11));
}

TEST_F(Level_20_MG, BetweenCellsACrateFallsDownOrToTheRight)
{
    const kvtmath::Vec3 cell = Cart.Hand().PivotOf(Cell(25)); // of ten to a row
    Put(Pear, cell);
    for (const auto& [way, reached] : {std::pair{kvtmath::Vec3{30, 0, 0}, 26}, {{0, 0, 30}, 26}, {{0, 0, -30}, 16}})
    {
        Cart.Drag(Crate(Pear), Cart.Hand().PivotOf(Crate(Pear)) + way);
        Cart.Step(0.6f);
        EXPECT_TRUE(IsAt(Pear, reached));
    }
}

// On the cart it has half its size, and begins to grow under the pointer.
TEST_F(Level_20_MG, ACrateGrowsAboutTheGripAndLandsWhereItIsSeen)
{
    const kvtmath::Vec3 corner = Cart.Hand().PivotOf(Crate(Whale)), cell = Cart.Hand().PivotOf(Cell(11));
    for (const kvtmath::Vec3 grip : {kvtmath::Vec3{0, 0, 0}, {60, 0, -15}, {115, 0, -30}}) // from its upper left cell
    {
        Cart.Hover(corner + grip);
        Cart.Hand().Press();
        const kvtmath::Vec3 arm = corner + grip - Cart.Hand().PivotOf(Crate(Whale));
        EXPECT_NEAR(arm.x, grip.x * 2, 20);
        EXPECT_NEAR(arm.z, grip.z * 2, 20);
        Cart.Hover(cell + arm + kvtmath::Vec3{25, 0, -20});
        Cart.Hand().Release();
        Cart.Step(0.6f);
        EXPECT_TRUE(IsAt(Whale, 11));
        Cart.Run(L"a_reload_minigame");
    }
    const kvtmath::Vec3 middle{60, 0, -15};
    Cart.Hover(corner + middle);
    Cart.Step(0.5f);
    EXPECT_EQ(Cart.Hand().PivotOf(Crate(Whale)) + middle * 2, corner + middle) << "The pointer has left the middle";
}

TEST_F(Level_20_MG, AClickedCrateDropsWithTheNextClickAndARightClickGivesItItsCellsBack)
{
    Put(Pear, Cell(1));
    Cart.Click(Crate(Pear));
    Cart.Click(Cell(25));
    Cart.Step(0.6f);
    ASSERT_TRUE(IsAt(Pear, 25));

    Cart.Click(Crate(Pear));
    Cart.Hover(Cell(50));
    Cart.Hand().RightClick();
    Cart.Step(0.6f);
    Put(Keys, Cell(25));
    EXPECT_TRUE(IsAt(Pear, 25));
    EXPECT_TRUE(IsOnCart(Keys));
}

TEST_F(Level_20_MG, AResetOrANewVisitBeginsAnewEvenWithACrateInHand)
{
    Put(Whale, Cell(15));
    Cart.Click(Crate(Keys));
    Cart.Run(L"a_reload_minigame");
    Put(Pear, Cell(15));
    EXPECT_TRUE(IsAt(Pear, 15));
    EXPECT_TRUE(IsOnCart(Keys));

    Cart.Click(Crate(Keys));
    Cart.Leave();
    Cart.Start();
    Cart.Solve();
    EXPECT_EQ(Cart.Ran(Won), 1);
}

TEST_F(Level_20_MG, ASkipTakesTheCrateOutOfHerHandAndCannotBeReset)
{
    Cart.Click(Crate(Whale));
    Cart.Run(L"a_skip");
    Cart.Step(0.2f);
    Cart.Run(L"a_reload_minigame");
    EXPECT_EQ(Cart.Ran(Won), 0);
    Cart.Step(0.4f);
    EXPECT_TRUE(IsAt(Whale, 21));
    EXPECT_EQ(Cart.Ran(Won), 1);
}

TEST(Level_20_MGDamaged, WhatIsLeftCanBeMovedAndSkipped)
{
    DamagedBench<CLevel_20_MG> cart(File, R"(<Object NameModel="S_Telega"/>
        <Object NameModel="S_Box_2_2" Visible="0"/><Object TriangleModel="TM_B20MG_Box_2_1"/>)");
    cart.Start();
    cart.Drag(L"TM_B20MG_Box_2_1", {200, 100});
    cart.Step(1);
    cart.Run(L"a_skip");
    cart.Step(1);
    EXPECT_EQ(cart.Ran(Won), 1);
}

}
