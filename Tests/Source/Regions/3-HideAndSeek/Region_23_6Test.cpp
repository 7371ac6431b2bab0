#include "Regions/3-HideAndSeek/Region_23_6.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

#include <map>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_23_reg_6.xml", Active = L"active_minigame_Back_23_reg_6";
constexpr auto Completes = L"a_complite_minigame_Back_23_reg_6", Final = L"a_final_minigame_Back_23_reg_6";
const auto AsAtFirst = ElementsAre(L"S_Pero1_1", L"S_Pero2_2", L"S_Pero3_2");
const auto TowardsTheirBirds = ElementsAre(L"S_Pero1_2", L"S_Pero2", L"S_Pero3_1");

struct Region_23_6 : testing::Test
{
    SceneBench<CRegion_23_6> Scarecrow{File};

    void Open()
    {
        Scarecrow.Start();
        Scarecrow->SetObjectVisible(L"S_Alfa", 1); // the script does it with the hat
    }
    void OpenWithHat(int active = 1)
    {
        Scarecrow.Set(L"push", L"B23Verhushka", ZoneDone);
        Scarecrow.Set(Active, active);
        Open();
    }
    void Turn(const CHand::SSpot& spot)
    {
        Scarecrow.Click(spot);
        Scarecrow.Step(0.15f);
    }
    std::vector<std::wstring> Feathers()
    {
        std::vector<std::wstring> models = Scarecrow.Drawn();
        std::erase_if(models, [](const std::wstring& model) { return !model.starts_with(L"S_Pero"); });
        return models;
    }
};

TEST_F(Region_23_6, TheFeathersComeWithTheHatAndItsSolutionWinsOnce)
{
    Open();
    Turn(L"TM_B23Pero3_2");
    EXPECT_THAT(Feathers(), IsEmpty());

    Scarecrow.Set(Active, 1);
    Scarecrow.Run(L"a_start_minigame_Back_23_reg_6");
    EXPECT_THAT(Feathers(), AsAtFirst);
    Scarecrow.Solve();
    Turn(L"TM_B23Pero2");
    Scarecrow.Run(L"a_skip");
    EXPECT_THAT(Feathers(), TowardsTheirBirds);
    EXPECT_EQ(Scarecrow.Ran(Completes), 1);
    EXPECT_EQ(Scarecrow.Ran(Final), 1);
    EXPECT_EQ(Scarecrow.CountProblems(), 0);
}

TEST_F(Region_23_6, WhereTwoCrossTheUpperOneTurnsAndAResetTurnsItBack)
{
    OpenWithHat();
    Turn({-32, 41}); // red leans right and white left
    EXPECT_THAT(Feathers(), ElementsAre(L"S_Pero1_1", L"S_Pero2", L"S_Pero3_2"));
    Scarecrow.Run(L"a_reload_minigame");
    EXPECT_THAT(Feathers(), AsAtFirst);
}

TEST_F(Region_23_6, WhoTurnsThemInVainIsAnsweredNowAndThen)
{
    OpenWithHat();
    for (int turn = 1; turn <= 12; turn++)
    {
        Turn(L"TM_B23" + Feathers().back().substr(2));
        EXPECT_EQ(Scarecrow.Ran(L"a_wrong_minigame_Back_23_reg_6"), turn / 6);
    }
}

TEST_F(Region_23_6, EachTurnStartlesTheBirdAtWhichTheFeatherPointsNow)
{
    OpenWithHat();
    const auto find = [&](const std::wstring& mesh) { return Scarecrow.Hand().PivotOf(mesh); };
    const auto findBird = [&](const kvtmath::Vec3& foot, const kvtmath::Vec3& middle) {
        const auto miss = [&](int bird) {
            const kvtmath::Vec3 way = find(kvt::Format(L"TT_Bird%d", bird)) - foot;
            return std::abs(way.x - way.z * (middle.x - foot.x) / (middle.z - foot.z));
        };
        return std::ranges::min({1, 2, 3, 4, 5, 6}, {}, miss);
    };
    std::map<std::wstring, int> startles; // two feathers may point at the same bird
    for (const int feather : {2, 1, 0})   // the upper ones first, or they would take the clicks
    {
        const kvtmath::Vec3 foot = find(kvt::Format(L"TM_B23Pero%d", feather + 1)) - kvtmath::Vec3{0, 0, 69};
        for (int turn = 0; turn < 2; turn++)
        {
            Turn(L"TM_B23" + Feathers()[feather].substr(2));
            const std::wstring now = L"TM_B23" + Feathers()[feather].substr(2);
            const std::wstring startled = kvt::Format(L"mc_TT_Bird%d", findBird(foot, find(now)));
            EXPECT_EQ(Scarecrow.Ran(startled.c_str()), ++startles[startled]) << kvt::ToUtf8(now);
        }
    }
}

TEST_F(Region_23_6, TwoTurnsMayBeTriedBeforeTheStoryComesToIt)
{
    OpenWithHat(0);
    Scarecrow.Solve();
    EXPECT_THAT(Feathers(), ElementsAre(L"S_Pero1_1", L"S_Pero2_2", L"S_Pero3_1"));
    EXPECT_EQ(Scarecrow.Ran(L"a_minigame_not_ready_hog_21_reg_6"), 2);
    EXPECT_GT(Scarecrow.Ran(L"a_minigame_not_ready_Back_23_reg_6"), 0);
}

TEST_F(Region_23_6, ASkipCountsOnlyWhileItIsOpenAndEndsWithItsOwnList)
{
    OpenWithHat();
    Scarecrow.Leave();
    Scarecrow.Run(L"a_skip");
    EXPECT_EQ(Scarecrow.Ran(Completes), 0);

    Open();
    Scarecrow.Run(L"a_skip");
    Turn(L"TM_B23Pero3_1");
    EXPECT_THAT(Feathers(), TowardsTheirBirds);
    EXPECT_EQ(Scarecrow.Ran(Completes), 2);
    EXPECT_EQ(Scarecrow.Ran(L"a_final_minigame_Back_23_reg_6_skip"), 1);
    EXPECT_EQ(Scarecrow.Ran(Final), 0);
}

TEST_F(Region_23_6, TheFeathersFadeWithTheHatBandButNotForGood)
{
    OpenWithHat();
    const auto alphaOfRed = [&] {
        const std::vector<kvtcore::SDraw> draws = Scarecrow.Draws();
        const auto red = std::ranges::find(draws, L"S_Pero1_1", &kvtcore::SDraw::Model);
        return red == draws.end() ? 0 : red->Alpha;
    };
    Scarecrow->GetStaticObject(L"S_Alfa")->SetAlpha(0.5f);
    EXPECT_FLOAT_EQ(alphaOfRed(), 0.5f);
    Scarecrow->GetStaticObject(L"S_Alfa")->SetAlpha(1);
    EXPECT_FLOAT_EQ(alphaOfRed(), 1);
}

TEST(Region_23_6Damaged, WhatIsLeftTurnsAndCanBeSkipped)
{
    DamagedBench<CRegion_23_6> scarecrow(File, R"(<Object NameModel="S_Alfa"/>
        <Object NameModel="S_Pero3" TriangleModel="TM_B23Pero3_2" Visible="0"/>)");
    scarecrow.Set(L"push", L"B23Verhushka", ZoneDone);
    scarecrow.StartWith(Active);
    scarecrow.Click(L"TM_B23Pero3_2");
    EXPECT_THAT(scarecrow.Drawn(), ElementsAre(L"S_Pero3", L"S_Alfa"));
    scarecrow.Run(L"a_skip");
    scarecrow.Step(0.2f);
    EXPECT_EQ(scarecrow.Ran(Completes), 2);
}

}
