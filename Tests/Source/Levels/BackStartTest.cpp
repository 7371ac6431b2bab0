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
