#include "Regions/4-StormOnLoan/Region_32_2.h"

#include "Benches/SceneBench.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_32_reg_2.xml", Active = L"B32_start_mg", Win = L"B32_win_mg";
constexpr auto Stuck = L"B102_Svechi_Error", Line = L"S_Connect_", LitStar = L"S_KrugMG_sel_";

struct Region_32_2 : testing::Test
{
    SceneBench<CRegion_32_2> Sky{File};

    void SetUp() override { Sky.StartWith(Active); }
    void Join(std::initializer_list<int> stars) { Sky.Hand().ClickEach(L"T_B32_KrugMG_%.2d", stars, 0.05f); }
    void GetStuck() { Join({1, 2, 3, 4, 5, 6, 7, 8, 1}); }
    int Shown(const wchar_t* kind)
    {
        std::vector<std::wstring> models = Sky.Drawn();
        models.erase(std::unique(models.begin(), models.end()), models.end()); // the red pass
        return int(std::ranges::count_if(models, [&](const std::wstring& model) { return model.starts_with(kind); }));
    }
};

}

TEST_F(Region_32_2, TheWholeFigureWinsOnceAndIsNotStuck)
{
    Sky.Solve();
    Sky.Run(L"a_skip");
    Sky.Step(3);
    EXPECT_EQ(Sky.Ran(Win), 1);
    EXPECT_EQ(Sky.Played(Stuck), 0);
    EXPECT_EQ(Sky.Played(L"B32_Klik_po_tochke7"), 2);
    EXPECT_EQ(Shown(Line), 12);
    EXPECT_EQ(Sky.CountProblems(), 0);
}

TEST_F(Region_32_2, TheFigureMayBeDrawnWithTheButtonHeld)
{
    CHand hand = Sky.Hand();
    hand.MoveTo(L"T_B32_KrugMG_01");
    hand.Press();
    for (const int star : {2, 3, 9, 7, 10, 3, 4, 5, 6, 7, 8, 1})
    {
        hand.MoveTo(kvt::Format(L"T_B32_KrugMG_%.2d", star));
        hand.Wait(0.05f);
    }
    hand.Release();
    EXPECT_EQ(Sky.Ran(Win), 1);
}

TEST_F(Region_32_2, OnlyALineThatIsNotYetDrawnLeadsOnUntilAReset)
{
    Join({3, 5, 9, 3, 10, 7});
    EXPECT_EQ(Shown(LitStar), 3);
    EXPECT_EQ(Shown(Line), 2);
    EXPECT_TRUE(Sky.Shows(L"S_Connect_09") && Sky.Shows(L"S_Connect_11"));
    Sky.Run(L"a_reload_minigame");
    EXPECT_EQ(Shown(Line) + Shown(LitStar), 0);
}

TEST_F(Region_32_2, AStuckStrokeStaysForTwoSecondsAndIsWiped)
{
    GetStuck();
    EXPECT_EQ(Sky.Played(Stuck), 1);
    Sky.Step(1.6f);
    Sky.Hand().ClickAtOnce(L"T_B32_KrugMG_03");
    EXPECT_EQ(Shown(Line), 8);
    Sky.Step(0.4f);
    EXPECT_EQ(Shown(Line) + Shown(LitStar), 0);
    Sky.Solve();
    EXPECT_EQ(Sky.Ran(Win), 1);
}

TEST_F(Region_32_2, ClosedInTheFlashItHearsNoSkipAndBeginsAnew)
{
    GetStuck();
    Sky.Leave();
    Sky.Run(L"a_skip");
    EXPECT_EQ(Sky.Ran(Win), 0);
    Sky.Start();
    Sky.Solve();
    EXPECT_EQ(Sky.Ran(Win), 1);
    EXPECT_EQ(Shown(Line), 12);
}

TEST_F(Region_32_2, TheStrokeFadesWithTheCloseUp)
{
    Join({1, 2});
    Sky.Script(L"a_close", {{.Operation = Op::Close, .Type = ActionType::Region}});
    Sky.Run(L"a_close");
    Sky.Step(0.3f);
    EXPECT_LT(Sky->GetStaticObject(L"S_Connect_01")->GetAlpha(), 0.5f);
}

TEST_F(Region_32_2, ASkipLightsEveryStarAndDrawsNoLine)
{
    Join({1, 2});
    Sky.Run(L"a_skip");
    Sky.Step(0.1f);
    EXPECT_EQ(Shown(LitStar), 10);
    EXPECT_EQ(Shown(Line), 1);
    EXPECT_EQ(Sky.Ran(Win), 1);
}

TEST(Region_32_2Damaged, ItIsSolvedWithoutItsLinesAndStars)
{
    DamagedBench<CRegion_32_2> sky(File, R"(<Object NameModel="S_Line_04"/><Object NameModel="S_KrugMG_01"/>
        <Object TriangleModel="T_B32_KrugMG_%.2d" Numbers="1 10"/>)");
    sky.StartWith(Active);
    sky.Solve();
    EXPECT_EQ(sky.Ran(Win), 1);
    EXPECT_EQ(sky.CountProblems(), 22);
}
