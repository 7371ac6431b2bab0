#include "Regions/3-HideAndSeek/Region_24_4.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const wchar_t *File = L"Back_24_Hog_reg_4.xml", *InPlay = L"start_mg_b24_r2_hog",
                        *Code = L"wait_find_code_b24_hog", *Win = L"a_win_mg_B24_hog";

struct Region_24_4 : testing::Test
{
    SceneBench<CRegion_24_4> Door{File};

    void Start(bool knowsCode = true)
    {
        Door.Set(InPlay, 1);
        Door.Set(Code, knowsCode ? ZoneDone : ZoneAbsent);
        Door.Start();
    }
    void Press(std::initializer_list<int> keys) { Door.Hand().ClickEach(L"TM_Najat_%.2d", keys, 0.05f); }

    std::set<int> KeysDrawnAs(const std::wstring& look)
    {
        const std::vector<int> keys = Door.DrawnNumbers(look);
        return {keys.begin(), keys.end()};
    }
    std::set<int> Down() { return KeysDrawnAs(L"S_Knopka_Najataja_"); }
    std::set<int> Lit() { return KeysDrawnAs(L"S_Knopka_podsvechena_"); }
};

}

TEST_F(Region_24_4, SolvedOrSkippedItWinsOnceAndThenNothingMoves)
{
    for (const int visit : {1, 2})
    {
        Start();
        if (visit == 1)
        {
            Door.Solve();
        }
        else
        {
            Press({2, 9});
            Door.Run(L"a_skip");
        }
        Press({3});
        Door.Run(L"a_reload_minigame");
        Door.Run(L"a_skip");
        Door.Step(0.5f);
        EXPECT_THAT(Down(), ElementsAre(1, 5, 6, 7));
        EXPECT_THAT(Lit(), ElementsAre(1, 5, 6, 7));
        EXPECT_EQ(Door.Ran(Win), visit);
        Door.Leave();
    }
    EXPECT_EQ(Door.CountProblems(), 0);
}

TEST_F(Region_24_4, FourWrongKeysAreAnsweredAndStayDownUntilTheFifth)
{
    Start();
    Press({1, 6, 6, 5, 7});
    Door.Step(2);
    EXPECT_THAT(Down(), ElementsAre(1, 5, 6, 7));
    EXPECT_THAT(Lit(), IsEmpty());
    EXPECT_EQ(Door.Ran(L"a_wrong_order_B24Pantry"), 1);
    Press({2});
    EXPECT_THAT(Down(), IsEmpty());
    EXPECT_EQ(Door.Ran(L"a_fifth_B24Pantry"), 1) << "or she would count on that key";
    Press({1, 5, 6, 8});
    EXPECT_EQ(Door.Ran(L"a_wrong_B24Pantry"), 1);
    Press({2});
    Door.Solve();
    EXPECT_EQ(Door.Ran(Win), 1);
}

TEST_F(Region_24_4, ASkipWhileWrongKeysAreDownShowsTheCode)
{
    Start();
    Press({2, 3, 4, 8});
    Door.Run(L"a_skip");
    Door.Step(2);
    EXPECT_THAT(Lit(), ElementsAre(1, 5, 6, 7));
    EXPECT_EQ(Door.Ran(Win), 1);
}

TEST_F(Region_24_4, WithoutTheSlipTheThirdKeyLetsAllSpringUp)
{
    Start(false);
    Door.Solve();
    EXPECT_THAT(Down(), ElementsAre(7));
    EXPECT_EQ(Door.Ran(L"a_guess_B24Pantry"), 1);
    Door.Set(Code, ZoneDone);
    Door.Run(L"a_reload_minigame");
    Door.Solve();
    EXPECT_EQ(Door.Ran(Win), 1);
}

TEST_F(Region_24_4, ClosedItHearsNoSkipAndOutOfPlayItHasNoKeys)
{
    Start();
    Door.Leave();
    Door.Run(L"a_skip"); // meant for the kitchen's lids
    Door.Set(InPlay, ZoneDone);
    Door.Start();
    Door.Solve();
    EXPECT_FALSE(Door.Shows(L"S_Knopka_02"));
    EXPECT_EQ(Door.Ran(Win), 0);
}

TEST(Region_24_4Damaged, AMissingLookAndAMissingMeshCostALogLineEach)
{
    DamagedBench<CRegion_24_4> door(File, R"(<Object NameModel="Back_24_Hog_reg_4_1"/>
        <Object NameModel="S_Knopka_%.2d" Numbers="1 8" Visible="0"/>
        <Object NameModel="S_Knopka_Najataja_%.2d" Numbers="1 9" Visible="0"/>
        <Object NameModel="S_Knopka_podsvechena_%.2d" Numbers="5 7" Visible="0"/>
        <Object TriangleModel="TM_Najat_%.2d" Numbers="1 8"/>)");
    door.Set(InPlay, 1);
    door.Set(Code, ZoneDone);
    door.Start();
    EXPECT_EQ(door.CountProblems(), 3);
    door.Solve();
    EXPECT_TRUE(door.Shows(L"S_Knopka_podsvechena_07"));
    EXPECT_EQ(door.Ran(Win), 1);
}
