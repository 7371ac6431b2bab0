#include "Benches/PanelBench.h"

#include "App/Source/DevConsole.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Levels/BaseLevel.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

using Bench = CPanelBench;
using kvtmath::Distance2D;

const CHintMarkers::SHintMarker& Marker(const Bench& panel, int index = 0)
{
    return panel.Parts().HintMarkers.GetMarker(index);
}

bool IsLit(const Bench& panel, const wchar_t* button)
{
    return panel->GetChild(button)->GetVisible();
}

void ClickReadyHint(Bench& panel)
{
    TempPlayer.HintTimer[CRecharge::Hint] = TempPlayer.HintTimer[CRecharge::HogHint] = 1000;
    panel.Click(panel.PlaceOf(L"BHint"));
}

TEST(PanelHints, TheHintRechargesByTheDifficultyAndFliesToWhatCanBeDone)
{
    Bench panel;
    TempPlayer.HintTime = 5;
    TempPlayer.HintTimer[CRecharge::Hint] = 0;
    panel->ApplyDifficulty();
    panel.Run(4.8f);
    panel.Click(panel.PlaceOf(L"BHint"));
    EXPECT_FALSE(Marker(panel).Active);
    panel.Run(3);
    EXPECT_TRUE(IsLit(panel, L"BHint"));
    EXPECT_EQ(panel.CountPlayed(L"I_Podskazka_gotova"), 1);

    panel.Click(panel.PlaceOf(L"BHint"));
    const ParticleEngine::CParticleEffect& comet = Marker(panel).Effects[0];
    EXPECT_LT(Distance2D(comet.GetPosition3D(), panel->GetHintButtonPos()), 50);
    panel.Run(1.5f);
    EXPECT_NEAR(Distance2D(comet.GetPosition3D(), Bench::Scoop), 75, 0.1f);
    EXPECT_GT(comet.GetCountParticle(), 0);
    EXPECT_FALSE(IsLit(panel, L"BHint"));
    EXPECT_EQ(TempPlayer.HintUsedMain, 1);
    EXPECT_EQ(TempPlayer.HogHintUsedMain, 0);
    panel.Run(2.1f);
    EXPECT_FALSE(panel->RenderHintMarkers());
    EXPECT_EQ(comet.GetCountParticle(), 0);
}

TEST(PanelHints, AHiddenObjectSceneHasARechargeOfItsOwn)
{
    Bench panel;
    panel.Episode().SetLogicComplete(L"find", L"Scoop");
    panel.OpenShelf();
    ClickReadyHint(panel);
    EXPECT_EQ(Marker(panel).Position.z, Bench::Hidden(1).z);
    EXPECT_LT(TempPlayer.HintTimer[CRecharge::HogHint], 1);
    EXPECT_EQ(TempPlayer.HogHintUsedMain, 1);
    panel->SetMode(L"push");
    EXPECT_TRUE(IsLit(panel, L"BHint"));
}

TEST(PanelHints, AHintThatShowsNothingCostsNothing)
{
    Bench panel;
    panel.Episode().SetLogicComplete(L"find", L"Scoop");
    ClickReadyHint(panel);
    panel.Run(0.1f);
    EXPECT_FALSE(Marker(panel).Active);
    EXPECT_TRUE(IsLit(panel, L"BHint"));
}

TEST(PanelHints, AHintOnAnItemBringsItIntoViewFirst)
{
    Bench panel;
    panel.GiveMany(12);
    panel->ShowHintOnItem(L"Item2");
    panel.Run(0.45f);
    EXPECT_EQ(Marker(panel).Time, 0);
    EXPECT_EQ(panel->GetSlideOffset(), 0);
    EXPECT_EQ(Marker(panel).Position, panel.FindInInventory(L"Item2")->Pos);
    panel.Run(5);
    EXPECT_EQ(panel->GetSlideOffset(), -PanelHeight);
}

TEST(PanelHints, TheSecondMarkerFollowsAndBothEndWithTheirScene)
{
    Bench panel;
    CBaseLevel* room = panel.Episode().GetLevel();
    panel->ShowHintMarker(Bench::Book, room->GetObjectByName(L"PO_Back"), 0, room);
    panel->ShowHintMarker(Bench::Stand, nullptr, 1, room);
    panel->ShowHintMarker(Bench::Stand, nullptr, 2, room);
    panel.Run(1);
    EXPECT_NEAR(Marker(panel, 0).Time - Marker(panel, 1).Time, 0.75f, 0.03f);
    room->UnLoad(KVT_LM_TEXTURES);
    EXPECT_FALSE(panel->RenderHintMarkers());
}

TEST(PanelHints, AnotherLengthKeepsHowFullItIs)
{
    Bench panel;
    const struct
    {
        int Length;
        float Time;
    } changes[] = {{30, 22.5f}, {30, 22.5f}, {0, 0.75f}, {60, 45}};
    TempPlayer.SkipTime = 60;
    panel->ApplyDifficulty();
    TempPlayer.HintTimer[CRecharge::Skip] = 45;
    for (const auto& [length, time] : changes)
    {
        TempPlayer.SkipTime = length;
        panel->ApplySkipTime();
        EXPECT_FLOAT_EQ(TempPlayer.HintTimer[CRecharge::Skip], time);
    }
}

TEST(PanelHints, TheSkipChargesAnewForEachMinigameAndRunsItsList)
{
    Bench panel({.Scripts = Bench::Counting("a_skip")});
    TempPlayer.HintTimer[CRecharge::Skip] = 1000;
    panel->SetMode(L"minigame_push", L"t_rings");
    EXPECT_TRUE(IsLit(panel, L"BSkip")) << "The same puzzle goes on";
    panel->SetMode(L"minigame", L"t_rings");
    panel.Run(float(TempPlayer.SkipTime) - 1);
    panel.Click(panel.PlaceOf(L"BSkip"));
    EXPECT_EQ(Bench::CountRuns(), 0);
    panel.Run(1);
    panel.Click(panel.PlaceOf(L"BSkip"));
    panel.Click(panel.PlaceOf(L"BSkip"));
    EXPECT_EQ(Bench::CountRuns(), 1);
    EXPECT_TRUE(g_Challenge.WasSkipped());
}

TEST(PanelHints, ButtonsThatAreSwitchedOffSaySo)
{
    for (const wchar_t* mode : {L"push", L"minigame"})
    {
        Bench panel({.Scripts = Bench::Counting("a_skip")});
        TempPlayer.Hint = TempPlayer.Skip = 0;
        panel->SetMode(mode, L"t_rings");
        TempPlayer.HintTimer[CRecharge::Skip] = 1000;
        ClickReadyHint(panel);
        EXPECT_TRUE(g_pGameMsgWnd2->GetVisible()) << mode;
        EXPECT_FALSE(Marker(panel).Active);
        EXPECT_EQ(Bench::CountRuns(), 0);
    }
}

TEST(PanelHints, WhatStillRechargesTellsHowLongItTakes)
{
    const struct
    {
        const wchar_t *Mode, *Button, *Text;
        CRecharge::ETimer Timer;
        float Missing; // seconds
    } cases[] = {
        {L"push", L"BHint", L"The little moon has one eye open. A moment yet.", CRecharge::Hint, 5},
        {L"push", L"BHint", L"The little moon is asleep. A minute yet.", CRecharge::Hint, 50},
        {L"minigame", L"BSkip", L"When the cup is full, I may skip this. Half a minute yet.", CRecharge::Skip, 30},
        {L"minigame", L"BSkip", L"When the cup is full, I may skip this. Two minutes yet.", CRecharge::Skip, 110},
    };
    for (const auto& test : cases)
    {
        Bench panel;
        g_pDialogManager = std::make_unique<kvtgame::CDialogManager>();
        g_pDialogManager->Load(L"Data\\Interface\\GPDialogs.xml", KVT_LM_GEOMETRY);
        TempPlayer.HintTime = TempPlayer.SkipTime = 120;
        panel->ApplyDifficulty();
        panel->SetMode(test.Mode, L"t_rings");
        TempPlayer.HintTimer[test.Timer] = 120 - test.Missing;
        panel.Click(panel.PlaceOf(test.Button));
        panel.Run(0.5f);
        EXPECT_THAT(GetDrawn([] { g_pDialogManager->Render(); }), testing::Contains(test.Text));
        g_pDialogManager.reset();
    }
}

TEST(PanelHints, ADoubleClickAsksNothing)
{
    Bench panel;
    g_pDialogManager = std::make_unique<kvtgame::CDialogManager>();
    g_pDialogManager->Load(L"Data\\Interface\\GPDialogs.xml", KVT_LM_GEOMETRY);
    ClickReadyHint(panel);
    panel.Run(0.2f);
    panel.Click(panel.PlaceOf(L"BHint"));
    panel.Run(0.5f);
    EXPECT_TRUE(Marker(panel).Active);
    EXPECT_EQ(g_pDialogManager->GetBox(), kvtmath::AABBox3{});
    panel.Click(panel.PlaceOf(L"BHint"));
    panel.Run(0.5f);
    EXPECT_NE(g_pDialogManager->GetBox(), kvtmath::AABBox3{});
    g_pDialogManager.reset();
}

TEST(PanelHints, ADoubleClickThatSkipsAPuzzleUsesNoHint)
{
    Bench panel({.Scripts = "<Action Name='a_skip'><Run Type='GamePanel' par1='push'/></Action>"});
    panel->SetMode(L"minigame", L"t_rings");
    TempPlayer.HintTimer[CRecharge::Skip] = TempPlayer.HintTimer[CRecharge::Hint] = 1000;
    panel.Run(0.1f);
    panel.Click(panel.PlaceOf(L"BSkip"));
    panel.Run(0.2f);
    ASSERT_TRUE(IsLit(panel, L"BHint"));
    panel.Click(panel.PlaceOf(L"BHint"));
    EXPECT_EQ(TempPlayer.HintUsedMain, 0);
    panel.Run(0.5f);
    panel.Click(panel.PlaceOf(L"BHint"));
    EXPECT_EQ(TempPlayer.HintUsedMain, 1);
}

TEST(PanelHints, AutomaticPlayFollowsItsOwnHints)
{
    Bench panel;
    g_AutoPlayMode = 1;
    for (int frame = 0; frame < 900 && CurrentLogic().GetLogicValue(L"push", L"Scoop") != ZoneDone; ++frame)
    {
        ClickAutoPlayTarget();
        panel.Run(CTestEngine::FrameTime);
    }
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"push", L"Scoop"), ZoneDone);
    EXPECT_EQ(TempPlayer.HintUsedMain, 0);
}

TEST(PanelHints, AHintOnAnItemDoesNotShowTheExitOfTheHintBefore)
{
    Bench panel({.Width = 1024, .Height = 768});
    CBaseLevel* room = panel.Episode().GetLevel();
    const auto look = [&] {
        const STestPicture picture = panel.Picture();
        std::vector<uint32_t> column;
        for (float z = -40; z < 80; ++z)
        {
            column.push_back(picture.At(Bench::Book.x, Bench::Book.z + z));
        }
        return column;
    };
    panel.Give(L"Scoop");
    const std::vector<uint32_t> plain = look();
    panel->ShowHintMarker(Bench::Nothing, room->GetObjectByName(L"SF_Book"), 0, room);
    panel.Run(1.5f);
    ASSERT_NE(look(), plain);
    panel->ShowHintOnItem(L"Scoop");
    panel.Run(1.5f);
    EXPECT_EQ(look(), plain);
}

TEST(PanelHints, OfAllTipsOnlyItsOwnLetsTheHintBeUsed)
{
    for (const auto& [tip, hints] : {std::pair(L"HintMap", 0), {L"HintHintButton", 1}})
    {
        Bench panel({.Scripts = Bench::Counting("a_hide_HintHintButton")});
        panel.ShowTip(tip);
        TempPlayer.HintTimer[CRecharge::Hint] = 1000;
        panel.Run(0.1f);
        EXPECT_EQ(panel->GetChild(L"BHint")->GetAlpha(), hints) << "Where it is dead it is drawn empty";
        ClickReadyHint(panel);
        EXPECT_EQ(Marker(panel).Active, hints > 0) << tip;
        EXPECT_EQ(Bench::CountRuns() > 0, hints > 0) << tip;
    }
}

TEST(PanelHints, AReplayedPartHasNeitherHintsForTheStoryNorASkip)
{
    Bench panel({.Scripts = Bench::Counting("a_skip")});
    TempPlayer.Progress[ProgressSlot::StoryReplay] = TempPlayer.GetCurrentProgress();
    TempPlayer.ProgressIndex = ProgressSlot::StoryReplay;
    ClickReadyHint(panel);
    EXPECT_FALSE(Marker(panel).Active);
    EXPECT_EQ(TempPlayer.HintUsedMain, 0);

    panel->SetMode(L"minigame", L"t_rings");
    TempPlayer.HintTimer[CRecharge::Skip] = 1000;
    panel.Click(panel.PlaceOf(L"BSkip"));
    EXPECT_EQ(Bench::CountRuns(), 0);
}

}
