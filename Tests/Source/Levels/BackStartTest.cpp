#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Levels/BaseLevel.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* Room = R"(<Objects>
    <Object NameModel="S_Morf_01"/><Object NameModel="S_Morf_02"/><Object NameModel="S_B4Kite"/>
    <Object NameModel="S_Mirror" Layer="1"/></Objects>)";

}

TEST(BackStart, TheFirstVisitHappensOnce)
{
    SceneBench<CBaseLevel> scene(L"Back_4_MG.xml", Room);
    CurrentLogic().Backs[L"Back_4_MG.xml"].Beg = 1;
    TempPlayer.AddMapLocationState(L"Back_4_MG", 1);
    scene.Script(L"a_back_beg", {}, 0); // not yet: again at the next visit
    scene.Start();
    scene.Start();
    EXPECT_EQ(scene.Ran(L"a_back_beg"), 2);

    scene.Script(L"a_back_beg", {}, 1);
    scene.Start();
    scene.Start();
    EXPECT_EQ(scene.Ran(L"a_back_beg"), 3);
    EXPECT_EQ(scene.Ran(L"a_back_start"), 4);
    EXPECT_EQ(TempPlayer.GetCurrentProgress().MapLocationStates[0].State, 2);
}

TEST(BackStart, WhatWasCollectedIsGone)
{
    SceneBench<CBaseLevel> scene(L"Back_4_MG.xml", Room);
    scene.Start();
    EXPECT_TRUE(scene->IsObjectVisible(L"S_Morf_01"));
    TempPlayer.FoundMorphs = {L"B4", L"B4_MG"};
    TempPlayer.FoundCollectionItems = {L"B4Kite"};
    scene.Start();
    EXPECT_FALSE(scene->IsObjectVisible(L"S_Morf_01"));
    EXPECT_FALSE(scene->IsObjectVisible(L"S_Morf_02"));
    EXPECT_FALSE(scene->IsObjectVisible(L"S_B4Kite"));
}

TEST(BackStart, AStartOfAClosedSceneRunsNoStory)
{
    SceneBench<CBaseLevel> scene(L"Back_4_MG.xml", Room);
    Inside<CBaseBack>(*scene).StartBack(0);
    EXPECT_EQ(scene.Ran(L"a_global_ambient"), 1);
    EXPECT_EQ(scene.Ran(L"a_back_start"), 0);
    EXPECT_EQ(scene.Ran(L"a_back_beg"), 0);
}

TEST(BackStart, TheSecondLayerTakesWhatHasNone)
{
    SceneBench<CBaseLevel> scene(L"Back_4_MG.xml", Room);
    Inside(*scene).StartBack(1 | 4);
    EXPECT_EQ(scene->GetEntry(0)->LayerMark, 2);
    EXPECT_EQ(scene->GetEntry(3)->LayerMark, 1);
}

TEST(BackStart, WhatItsClassHasChangedIsAsInTheFileAgain)
{
    SceneBench<CBaseBack> scene(L"Back_4_MG.xml",
                                R"(<Objects><Object NameModel="S_Bell" TriangleModel="TC_Bell"/></Objects>)");
    const auto look = [&] {
        const SBackObject& bell = *scene->GetEntry(0);
        return std::tuple(bell.Visible, bell.Open, bell.Update, bell.TopRender, bell.Object->GetRender2D());
    };
    scene.Start();
    scene->SetVisibleByName(L"S_Bell", 0);
    scene->SetOpenByName(L"TC_Bell", 1);
    scene->SetUpdateByName(L"S_Bell", 0);
    scene->SetTopRender(L"S_Bell", 1);
    scene->SetRender2DByName(L"S_Bell", false);
    EXPECT_EQ(look(), std::tuple(0, 1, 0, 1, false));
    scene.Start();
    EXPECT_EQ(look(), std::tuple(1, 0, 1, 0, true));
}

TEST(BackStart, OnlyEffectsThatArePausableStandStillInAPause)
{
    SceneBench<CBaseBack> scene(
        L"Back_4_MG.xml", R"(<Objects><Object NameModel="S_Fog" Pausable="1"/><Object NameModel="S_Sea"/></Objects>)");
    scene.Engine().Write(L"Data\\Level\\Back_4_MG_anim.xml", R"(<Objects>
        <Object Type="MOVE_TEXTURE" NameObj="S_Fog"><Properties NameModel="S_Fog" Vu="0.1"/></Object>
        <Object Type="MOVE_TEXTURE" NameObj="S_Sea"><Properties NameModel="S_Sea" Vu="0.1"/></Object></Objects>)");
    scene.Start();
    const auto moves = [&](size_t effect) {
        const float before = scene.Draws().at(effect).Vertices.at(0).U;
        scene.Step(1);
        return scene.Draws().at(effect).Vertices.at(0).U != before;
    };
    EXPECT_TRUE(moves(0) && moves(1));
    Inside(*scene).PauseObjects();
    EXPECT_FALSE(moves(0));
    EXPECT_TRUE(moves(1));
    Inside(*scene).UnPauseObjects();
    EXPECT_TRUE(moves(0));
}
