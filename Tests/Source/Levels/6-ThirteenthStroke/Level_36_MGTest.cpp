#include "Levels/6-ThirteenthStroke/Level_36_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

namespace {

constexpr auto File = L"Back_36_MG.xml", Active = L"active_minigame_B36_MG", Won = L"a_win_minigame_B36_MG";

struct Level_36_MG : testing::Test
{
    SceneBench<CLevel_36_MG> Parcel{File};

    Level_36_MG() { Parcel.StartWith(Active); }

    void Click(std::initializer_list<int> seals) { Parcel.Hand().ClickEach(L"T_TochkaFigur_%.2d", seals, 0.6f); }
    void UntieTheFirstKnot()
    {
        Click({4, 5, 4, 1, 3, 5, 1, 6});
        Parcel.Step(1.1f);
    }
};

TEST_F(Level_36_MG, WhoComesBackBeginsWithTheFirstKnotAndWinsOnce)
{
    UntieTheFirstKnot();
    Parcel.Run(L"a_skip");
    Parcel.Step(0.3f);
    Parcel.Leave();
    Parcel.Start();
    EXPECT_EQ(Parcel->GetStaticObject(L"S_TochkaFigur_01")->GetAlpha(), 1);
    Parcel.Solve();
    Click({1, 2, 1, 2});
    EXPECT_EQ(Parcel.Ran(Won), 1);
    EXPECT_EQ(Parcel.CountProblems(), 0);
}

TEST_F(Level_36_MG, ALabelWantsItsRibbonInItsPlaceNotOnlyInItsShape)
{
    Click({4, 5, 4, 1, 3, 5});
    Click({1, 5, 1, 4, 1, 3, 1, 2}); // the whole star now lies one seal further round
    EXPECT_TRUE(Parcel.Shows(L"S_Figura1GolubojOrientir_sel"));
    EXPECT_TRUE(Parcel.Shows(L"S_Figura1ZelenijOrientir_def"));
    EXPECT_EQ(Parcel.Ran(L"a_b36_mg_show_effect_1"), 0);
}

TEST_F(Level_36_MG, UnderTheCursorASealAndALabelShowTheirOwnRibbons)
{
    const auto countBright = [this] {
        return std::ranges::count_if(Parcel.Draws(), [](const kvtcore::SDraw& draw) {
            return draw.Model.starts_with(L"S_Poloska") && draw.Alpha == 1;
        });
    };
    EXPECT_EQ(countBright(), 12);
    Parcel.Hover(L"T_TochkaFigur_01");
    EXPECT_EQ(countBright(), 4);
    Parcel.Hover(L"T_Yarlyk_2");
    EXPECT_EQ(countBright(), 3) << "The green triangle";
    Parcel.Solve();
    EXPECT_EQ(countBright(), 23) << "The last knot is shown whole";
}

TEST_F(Level_36_MG, RibbonsEndUnderTheirSeals)
{
    std::vector<kvtmath::Vec3> seals, corners;
    for (const kvtcore::SDraw& draw : Parcel.Draws())
    {
        if (draw.Model.starts_with(L"S_TochkaFigur"))
        {
            seals.push_back(kvtmath::Transform({}, draw.World));
        }
        for (const kvtcore::SQueuedVertex& vertex : draw.Vertices)
        {
            if (draw.Model.starts_with(L"S_Poloska"))
            {
                corners.push_back(vertex.Place);
            }
        }
    }
    constexpr float halfWidth = 14;
    EXPECT_FALSE(corners.empty());
    EXPECT_TRUE(std::ranges::all_of(corners, [&](const kvtmath::Vec3& corner) {
        return std::ranges::any_of(seals, [&](const auto& seal) { return Distance2D(corner, seal) < halfWidth; });
    }));
}

TEST_F(Level_36_MG, DuringASwapNoSealIsSelected)
{
    Parcel.Hand().ClickEach(L"T_TochkaFigur_%.2d", {4, 5}, 0);
    Parcel.Hand().ClickAtOnce(L"T_TochkaFigur_01");
    Click({2});
    EXPECT_EQ(Parcel.Played(L"B36MG_Menyayutsya_mestami"), 1);
    Click({1});
    EXPECT_EQ(Parcel.Played(L"B36MG_Menyayutsya_mestami"), 2);
}

TEST_F(Level_36_MG, AResetTiesOnlyTheKnotOnShowAnew)
{
    UntieTheFirstKnot();
    Click({4, 16, 1});
    Parcel.Run(L"a_reload_minigame");
    EXPECT_FALSE(Parcel.Shows(L"S_TochkaFigur_02"));
    Click({2, 8, 8, 4, 16, 15, 13, 1, 14}); // 2 is not of this knot, and 8 is let go again
    EXPECT_EQ(Parcel.Ran(L"a_b36_mg_show_effect_2"), 1);
}

TEST_F(Level_36_MG, ASkipShowsTheLastKnotSolvedAndLeavesTheWinToTheScript)
{
    Parcel.Hand().ClickEach(L"T_TochkaFigur_%.2d", {1, 2}, 0.1f);
    Parcel.Run(L"a_skip");
    Parcel.Step(0.6f);
    Click({1, 2});
    EXPECT_TRUE(Parcel.Shows(L"S_Figura3JeltijOrientir_sel"));
    EXPECT_EQ(Parcel.Ran(L"a_b36_mg_show_effect_3"), 1);
    EXPECT_EQ(Parcel.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, testing::ElementsAre(L"B36_MG"));
}

TEST_F(Level_36_MG, WhoComesBackToTheOpenBoxSeesItsGlints)
{
    Parcel.Leave();
    Parcel.StartWith(Active, ZoneDone);
    Click({1, 2});
    EXPECT_EQ(Parcel.Ran(L"a_b36_mg_show_effect_3"), 1);
    EXPECT_EQ(Parcel.Played(L"B36MG_Vydelyaem_tochku"), 0);
}

TEST(Level_36_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_36_MG> parcel(File, R"(<Object NameModel="A_Volosi_18"/>
        <Object NameModel="S_TochkaFigur_02" Visible="0"/><Object TriangleModel="T_TochkaFigur_01"/>)");
    parcel.StartWith(Active);
    parcel.Click(L"T_TochkaFigur_01");
    parcel.Run(L"a_skip");
    parcel.Step(1);
    EXPECT_TRUE(parcel.Shows(L"S_TochkaFigur_02"));
}

}
