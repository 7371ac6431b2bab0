#include "Regions/3-HideAndSeek/Region_10_5.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

#include <set>

using testing::ElementsAre;

namespace {

// Tries everything, nearest first.
int CountFewestSlides()
{
    std::vector<SlidingLid> reached{{}};
    std::set<std::array<int, 5>> seen;
    for (int slides = 0; !reached.empty(); slides++)
    {
        std::vector<SlidingLid> next;
        for (const SlidingLid& lid : reached)
        {
            if (lid.IsSolved())
            {
                return slides;
            }
            for (int tile = 0; tile < SlidingLid::TileCount; tile++)
            {
                if (SlidingLid slid = lid; slid.Slide(tile), slid.GetGap() != lid.GetGap())
                {
                    const auto& at = [&slid](int i) { return slid.PlaceOf(i); };
                    if (seen.insert({at(5), at(6), at(9), at(10), slid.GetGap()}).second)
                    {
                        next.push_back(slid);
                    }
                }
            }
        }
        reached = std::move(next);
    }
    return 0;
}

constexpr auto File = L"Back_10_Hog_reg_5.xml", Active = L"active_minigame_Back_10_Hog_reg_5";
constexpr auto Win = L"a_final_minigame_Back_10_Hog_reg_5_skip", Slid = L"B10Hog_Dvigaem_plitku";

struct Region_10_5 : testing::Test
{
    SceneBench<CRegion_10_5> Chest{File};

    Region_10_5() { Chest.StartWith(Active); }

    void Slide(std::initializer_list<int> tiles, float pause = 0.35f)
    {
        Chest.Hand().ClickEach(L"TM_H10Patnashka_%.2d", tiles, pause);
    }
    // Where its picture is, from 1 like the tiles; 0: between two places.
    int PlaceOf(int tile)
    {
        const kvtmath::Vec3 at = Chest.Hand().PivotOf(kvt::Format(L"S_Patnashka_%.2d", tile));
        for (int place = 0; place < 16; place++)
        {
            if (kvtmath::Distance2D(at, {-182 + 121.f * float(place % 4), 0, 170 - 121.f * float(place / 4)}) < 1)
            {
                return place + 1;
            }
        }
        return 0;
    }
    const testing::Matcher<std::vector<int>> TakenApart = ElementsAre(1, 4, 13, 16);
    std::vector<int> Whale() { return {PlaceOf(6), PlaceOf(7), PlaceOf(10), PlaceOf(11)}; }

    void ExpectAWholeWhaleAndTheCatchInTheGap()
    {
        EXPECT_THAT(Whale(), ElementsAre(6, 7, 10, 11));
        std::set<int> taken;
        for (int tile = 1; tile <= 15; tile++)
        {
            taken.insert(PlaceOf(tile));
        }
        EXPECT_EQ(taken.size(), 15u);
        EXPECT_FALSE(taken.contains(0));
        for (int place = 1; place <= 16; place++)
        {
            EXPECT_EQ(Chest->IsObjectVisible(kvt::Format(L"S_5Patnashka_%.2d", place)), taken.contains(place)) << place;
        }
        EXPECT_EQ(Chest.Ran(L"a_complite_minigame_Back_10_Hog_reg_5"), 1);
        EXPECT_EQ(Chest.Ran(Win), 1);
    }
};

}

TEST_F(Region_10_5, ItsSolutionWinsOnceAndThenNothingMoves)
{
    EXPECT_THAT(Whale(), TakenApart);
    Chest.Solve();
    Slide({10});
    Chest.Run(L"a_reload_minigame");
    Chest.Run(L"a_skip");
    Chest.Step(1);
    ExpectAWholeWhaleAndTheCatchInTheGap();
    EXPECT_EQ(Chest.CountProblems(), 0);
}

TEST(SlidingLid, CanBeSolvedAndTakesItsTime)
{
    EXPECT_EQ(CountFewestSlides(), 22);
}

TEST_F(Region_10_5, AWhaleThatIsWholeOnePlaceTooFarHumsAndHasNotWon)
{
    Slide({12, 11, 15, 14, 10, 9, 13, 10, 14, 12, 10, 1, 2, 6, 5, 2, 4, 8, 7, 3, 6, 4, 8, 6});
    EXPECT_THAT(Whale(), ElementsAre(7, 8, 11, 12));
    for (const wchar_t* hum : {L"B10Hog_Hum_1", L"B10Hog_Hum_2", L"B10Hog_Hum_4"})
    {
        EXPECT_EQ(Chest.Played(hum), 1) << kvt::ToUtf8(hum);
    }
    EXPECT_EQ(Chest.Ran(Win), 0);
}

TEST_F(Region_10_5, OnlyATileBesideTheGapSlidesAndOneAtATime)
{
    Slide({2, 8}); // one touches the gap with a corner
    EXPECT_EQ(Chest.Played(Slid), 0);
    Slide({12}, 0.02f);
    Chest.Hand().ClickAtOnce(L"TM_H10Patnashka_08");
    Chest.Step(0.5f);
    EXPECT_EQ(PlaceOf(12), 11);
    EXPECT_EQ(PlaceOf(8), 8);
    Slide({8});
    EXPECT_EQ(PlaceOf(8), 12);

    Slide({9}); // the gap is at the right edge: the next row is not beside it
    EXPECT_EQ(Chest.Played(Slid), 2);
}

TEST_F(Region_10_5, AResetInAMoveLeavesItSolvable)
{
    Slide({12});
    Slide({8}, 0.05f);
    Chest.Run(L"a_reload_minigame");
    Chest.Step(0.5f);
    EXPECT_THAT(Whale(), TakenApart);
    Chest.Solve();
    ExpectAWholeWhaleAndTheCatchInTheGap();
}

TEST_F(Region_10_5, ASkipInAMoveLeavesNoTileBetweenTwoPlaces)
{
    Slide({15, 11, 12, 8, 7, 3, 4, 7, 8, 15, 11, 14}); // two quarters are in the middle by now
    Slide({10}, 0.1f);
    Chest.Run(L"a_skip");
    EXPECT_EQ(Chest.Ran(Win), 1);
    Chest.Step(1);
    ExpectAWholeWhaleAndTheCatchInTheGap();
}

TEST_F(Region_10_5, ClosedItHearsNoSkipAndItWaitsForTheStory)
{
    Slide({12, 8});
    Chest.Leave();
    Chest.Run(L"a_skip");
    EXPECT_EQ(Chest.Ran(Win), 0);

    Chest.Set(L"mouse", L"H10Reg", 1);
    Chest.Start();
    Slide({12});
    EXPECT_EQ(PlaceOf(12), 12);
    Chest.Set(L"mouse", L"H10Reg", ZoneDone);
    Chest.Solve();
    ExpectAWholeWhaleAndTheCatchInTheGap();
}

TEST(Region_10_5Damaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CRegion_10_5> chest(File, R"(<Object NameModel="S_Osnova"/>
        <Object NameModel="S_Patnashka_06" Visible="0"/><Object TriangleModel="TM_H10Patnashka_15"/>)");
    chest.StartWith(Active);
    chest.Click(L"TM_H10Patnashka_15");
    chest.Run(L"a_skip");
    chest.Step(1);
    EXPECT_THAT(chest.Drawn(), ElementsAre(L"S_Osnova", L"S_Patnashka_06"));
    EXPECT_EQ(chest.Ran(Win), 1);
}
