#include "Regions/6-ThirteenthStroke/Level_101_reg_SupNabor.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_101_reg_SupNabor.xml", IsOpen = L"kniga_otkrita_B101SupNabor";
constexpr auto Ribbon = L"B_B101CloseBook_T", Shut = L"a_close_book_B101_SupNabor";

TEST(Level_101_reg_SupNabor, OnlyAReleaseOverTheRibbonShutsTheOpenBook)
{
    SceneBench<CLevel_101_reg_SupNabor> book(File);
    book.Start();
    book.Click(Ribbon);
    EXPECT_TRUE(book.Shows(L"B_B101CloseBook_def"));

    book.Set(IsOpen, 1);
    CHand hand = book.Hand();
    hand.MoveTo(Ribbon);
    EXPECT_TRUE(book.Shows(L"B_B101CloseBook_sel"));
    hand.Press();
    hand.Wait(0.1f);
    EXPECT_TRUE(book.Shows(L"B_B101CloseBook_down"));
    hand.MoveTo({0, 0});
    hand.Release();
    EXPECT_TRUE(book.Shows(L"B_B101CloseBook_def"));
    EXPECT_EQ(book.Ran(Shut), 0);

    book.Drag({0, 0}, Ribbon);
    EXPECT_EQ(book.Ran(Shut), 1);
    EXPECT_EQ(book.CountProblems(), 0);
}

TEST(Level_101_reg_SupNabor, ItShutsWithoutItsPictures)
{
    DamagedBench<CLevel_101_reg_SupNabor> book(File, R"(<Object NameModel="S_Modelka"/>
        <Object TriangleModel="B_B101CloseBook_T"/>)");
    book.StartWith(IsOpen);
    book.Click(Ribbon);
    EXPECT_EQ(book.Ran(Shut), 1);
}

}
