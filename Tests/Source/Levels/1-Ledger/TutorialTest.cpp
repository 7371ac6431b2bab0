// The tutorial in the game as it is built. PICTURES=<folder> leaves a picture of each tip.

#include "Levels/SceneKit/Tutorial.h"
#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Benches/FirstChapterWalk.h"
#include "Benches/Shortcuts.h"
#include "Interface/Menus/SelectHintMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Panel/Parts/PanelTools.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

namespace {

using CNames = std::vector<std::wstring>;

constexpr kvtmath::Vec3 Notebook{-495, 0, -320}; // its button

CTutorial* GetTutorial()
{
    auto* scene = dynamic_cast<Tutored<CBaseLevel>*>(GetView());
    auto* closeUp = dynamic_cast<Tutored<CBaseRegion>*>(GetView());
    return scene ? &scene->GetTutorial() : closeUp ? &closeUp->GetTutorial() : nullptr;
}

const CHintMenu& GetBox()
{
    return g_pHintMenu2->IsShown() ? *g_pHintMenu2 : *g_pHintMenu1;
}

std::wstring GetTip()
{
    return GetTipKey(&GetBox());
}

bool IsStreetOpen()
{
    return IsOpen(L"portal", L"B2B4");
}

class Tutorial : public testing::TestWithParam<int>
{
protected:
    explicit Tutorial(int width = 1024) : Game(Home.Get(), {.Width = width, .Height = 768}) {}

    void Begin(const wchar_t* answer)
    {
        ASSERT_TRUE(Game.GoToGameAsNewPlayer());
        CFirstChapterWalk(Game).SkipFilm();
        ASSERT_TRUE(Game.WaitFor([] { return g_pSelectHintMenu->GetVisible(); }, 10));
        Game.WaitUntilOpen(g_pSelectHintMenu);
        Photograph(L"Choice");
        Game.Click(g_pSelectHintMenu, answer);
        ASSERT_TRUE(Game.WaitFor([] { return !g_pSelectHintMenu->GetVisible(); }, 2));
    }

    void JumpToAsBeginner(const wchar_t* place)
    {
        ASSERT_TRUE(BeginEpisode(Game, L"0", {}));
        ASSERT_TRUE(JumpTo(Game, place));
        TempPlayer.Tutorial = 1;
    }

    std::wstring AwaitTip()
    {
        for (float silence = 0; GetTip().empty() && silence < 2.5f; Game.Step())
        {
            silence = IsIbbySpeaking() ? 0 : silence + Game.FrameTime; // it waits for her words
        }
        if (!GetTip().empty())
        {
            Game.Run(0.7f); // it fades in
        }
        return GetTip();
    }

    void Dismiss() // "I see" lies in the middle of the lower edge
    {
        const kvtmath::AABBox3 box = GetBox().GetAABBox();
        Game.Click({(box.min.x + box.max.x) / 2, 0, box.min.z + 48});
    }

    void Tick() // "No more tips", in the row above
    {
        const kvtmath::AABBox3 box = GetBox().GetAABBox();
        Game.Click({(box.min.x + box.max.x) / 2, 0, box.min.z + 100});
    }

    // She clicks where each arrow points, and asks the moon where there is none. Answers the tips that she has seen.
    CNames PlayTheChapter()
    {
        CNames seen;
        const auto stops = [this] {
            TurnAwayFromTheDesk();
            return !AwaitTip().empty() || IsStreetOpen();
        };
        while (Player.PlayUntil(stops) == CStoryPlayer::EEnd::Arrived && !GetTip().empty() && !HasFailure())
        {
            const std::wstring tip = seen.emplace_back(GetTip());
            SCOPED_TRACE(kvt::ToUtf8(tip));
            Game.Run(1); // what Ibby says has come, too
            Photograph(tip);
            const kvtmath::AABBox3 box = GetBox().GetAABBox(), words = g_pDialogManager->GetBox();
            const bool speaks = words != kvtmath::AABBox3{};
            EXPECT_FALSE(speaks && box.min.x < words.max.x && words.min.x < box.max.x && box.min.z < words.max.z &&
                         words.min.z < box.max.z);
            EXPECT_LE(std::max(-box.min.x, box.max.x), BaseAppSettings.ScreenWidth / 2);
            EXPECT_LE(std::max(-box.min.z, box.max.z), BaseAppSettings.ScreenHeight / 2);
            FollowArrow();
            EXPECT_NE(GetTip(), tip) << "Nothing comes of a click where it points";
            TakeWhatHasComeToLight(tip);
        }
        EXPECT_TRUE(IsStreetOpen());
        return seen;
    }

    // Its drawer stays open. If she asked the moon there, it would lead her on before the room can give its tip.
    void TurnAwayFromTheDesk()
    {
        if (GetView()->GetName() == L"Back_3_reg_2.xml" && TempPlayer.HasPredmet(L"B3Specs"))
        {
            Game.Click(g_pRegionForm.get(), L"B_Close");
            EXPECT_TRUE(Player.WaitForHerTurn());
        }
    }

    void FollowArrow()
    {
        const std::wstring tip = GetTip();
        const kvtmath::AABBox3 box = GetBox().GetAABBox();
        const kvtmath::Vec3 end = GetTutorial()->GetPoint();
        const kvtmath::Vec3 middle{(box.min.x + box.max.x) / 2, 0, (box.min.z + box.max.z) / 2};
        kvtmath::Vec3 spot;
        for (float beyond = 12; beyond < 30 && GetTip() == tip; beyond += 16) // it may stop short of the thing
        {
            spot = end + kvtmath::Normalize(end - middle) * beyond;
            Game.Move(spot);
            Game.Run(0.7f);
            Game.Click(spot);
            Game.Run(0.5f);
        }
        for (int tries = 0; tries < 3 && g_pLogic->GetEpisod()->IsDiaryOrMapState(); tries++)
        {
            Game.Run(2);
            Game.Click(spot); // the same button shuts it
            Game.Run(2);
        }
    }

    void TakeWhatHasComeToLight(Str tip) // whoever asks the moon for these is not told about it any more
    {
        const std::map<std::wstring, std::vector<const wchar_t*>> things{
            {L"HintRegionDelia", {L"TF_B1Dnevnik"}},
            {L"HintPrimenitSovok", {L"TM_B1Bail2", L"TM_B1Bail3", L"TF_B1Key"}}};
        if (const auto* meshes = kvt::Lookup(things, tip))
        {
            for (const wchar_t* mesh : *meshes)
            {
                EXPECT_TRUE(Player.WaitForHerTurn() && Player.ClickMesh(mesh));
            }
        }
    }

    std::vector<std::wstring> HeardAfterClickOn(const wchar_t* mesh)
    {
        std::vector<std::wstring> sounds;
        CGlobalGameSoundSystemGetInstance()->Record(&sounds);
        EXPECT_TRUE(Player.ClickMesh(mesh));
        Game.Run(0.5f);
        CGlobalGameSoundSystemGetInstance()->Record(nullptr);
        return sounds;
    }

    ECursorKind PointerOver(const wchar_t* mesh)
    {
        Game.Move(CHand(
                      *GetView(), [this] { Game.Step(); }, Game.FrameTime)
                      .OnScreen(mesh));
        Game.Run(0.1f);
        return g_pGamePanel->GetParts().Pointer.GetKind();
    }

    void Photograph(const std::wstring& what)
    {
        if (const char* folder = std::getenv("PICTURES"))
        {
            const std::wstring name =
                kvt::Format(L"%d-%.2d-%s.png", int(BaseAppSettings.ScreenWidth), Pictures++, what);
            Game.Picture().Save(std::filesystem::path(folder) / kvt::ToUtf8(name));
        }
    }

    const CTestFolder Home;
    CGameBench Game;
    CStoryPlayer Player{Game, EPace::Hurried};
    int Pictures = 0;
};

class TutorialOfWidth : public Tutorial
{
protected:
    TutorialOfWidth() : Tutorial(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Screens, TutorialOfWidth, testing::Values(1024, 1366));

TEST_P(TutorialOfWidth, LeadsABeginnerThroughTheFirstChapter)
{
    ASSERT_NO_FATAL_FAILURE(Begin(L"BCasual"));
    EXPECT_EQ(PlayTheChapter(), (CNames{L"HintRegionDelia", L"HintCloseRegion", L"HintVzatSovok", L"HintRegionKamin",
                                        L"HintPanelVzatSovok", L"HintPrimenitSovok", L"HintHintButton",
                                        L"HintOpenPortal", L"HintOpenDiary", L"HintHogZone", L"HintHogFindHPush",
                                        L"HintHogVzatHPush", L"HintHogPrimenitHPush", L"HintComeBack", L"HintMap"}));
}

TEST_F(Tutorial, ShowsOnlyWhatIsSpecialToWhoeverAsksForThat)
{
    ASSERT_NO_FATAL_FAILURE(Begin(L"BOnlyFeatures"));
    EXPECT_EQ(PlayTheChapter(), CNames{L"HintHogFeatures"});
}

TEST_F(Tutorial, IsNotOfferedToWhoeverHasSwitchedItOff)
{
    ASSERT_TRUE(BeginEpisode(Game, L"0", {}));
    EXPECT_EQ(AwaitTip(), L"");
    EXPECT_FALSE(g_pSelectHintMenu->GetVisible());
    EXPECT_TRUE(IsDone(L"HintStartMenuSelect")) << "Or no tip would ever come, whatever she switches on later";
}

TEST_F(Tutorial, FollowsTheOptions)
{
    ASSERT_NO_FATAL_FAILURE(Begin(L"BCasual"));
    ASSERT_EQ(AwaitTip(), L"HintRegionDelia");
    TempPlayer.Tutorial = 0;
    EXPECT_EQ(AwaitTip(), L"");
    TempPlayer.Tutorial = 1;
    EXPECT_EQ(AwaitTip(), L"HintRegionDelia");

    ASSERT_TRUE(JumpTo(Game, L"Back_3.xml") && JumpTo(Game, L"Back_1.xml"));
    EXPECT_EQ(AwaitTip(), L"HintRegionDelia") << "It comes again when she does";
    Dismiss();
    Game.Run(1);
    EXPECT_EQ(GetTip(), L"");
    EXPECT_TRUE(GetView()->IsIdle());
    ASSERT_TRUE(JumpTo(Game, L"Back_3.xml") && JumpTo(Game, L"Back_1.xml"));
    EXPECT_EQ(AwaitTip(), L"") << "She has read it";
}

TEST_F(Tutorial, WhoeverSwitchesItOnAgainHearsAtOnceWhatIsDue)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_1.xml"));
    ASSERT_EQ(AwaitTip(), L"HintRegionDelia");
    Tick();
    Dismiss();
    EXPECT_EQ(AwaitTip(), L"");
    TempPlayer.Tutorial = 1;
    EXPECT_EQ(AwaitTip(), L"HintRegionDelia");
}

TEST_F(Tutorial, ATipKeepsHerFromOtherThings)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_1.xml"));
    ASSERT_EQ(AwaitTip(), L"HintRegionDelia");
    EXPECT_EQ(GetView()->RunAction(L"mc_TCO_B1Kite"), 0);
    EXPECT_EQ(GetView()->RunAction(L"mc_TCO_B1Kite", RunType::Ask), 1);
    EXPECT_EQ(GetView()->RunAction(L"a_global_ambient"), 1);
    EXPECT_THAT(HeardAfterClickOn(L"TCO_B1Kite"), testing::Contains(L"I_Poyavlenie_podskazki_1"))
        << "The tip comes once more, or she would think that the kite is dead";
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"collection", L"B1Kite"), ZoneActive);
    EXPECT_EQ(GetTip(), L"HintRegionDelia");
    EXPECT_EQ(PointerOver(L"TCO_B1Kite"), ECursorKind::Plain) << "It would promise what no click does";
    EXPECT_NE(PointerOver(L"TR_B1R3"), ECursorKind::Plain);

    Dismiss();
    Game.Run(1);
    EXPECT_NE(PointerOver(L"TCO_B1Kite"), ECursorKind::Plain);
    ASSERT_TRUE(Player.ClickMesh(L"TCO_B1Kite"));
    Game.Run(1);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"collection", L"B1Kite"), ZoneDone);
}

TEST_F(Tutorial, WhatIbbySaysKeepsClearOfTheArrow)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_1.xml"));
    ASSERT_EQ(AwaitTip(), L"HintRegionDelia");
    Dismiss();
    SetDone(L"HintRegionDelia");
    Game.Run(1);
    GetView()->RunAction(L"a_ask_heron");
    Game.Run(4);
    ASSERT_EQ(AwaitTip(), L"HintVzatSovok");
    ASSERT_TRUE(Player.ClickMesh(L"TT_Parcel"));
    Game.Run(1);
    const kvtmath::AABBox3 arrow = GetBox().GetArrowArea(), words = g_pDialogManager->GetBox();
    ASSERT_NE(words, kvtmath::AABBox3{});
    EXPECT_TRUE(words.max.x < arrow.min.x || arrow.max.x < words.min.x || words.max.z < arrow.min.z ||
                arrow.max.z < words.min.z);
}

TEST_F(Tutorial, TheTipsAboutMapAndNotebookMakeWayForWhatSheDoesInstead)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_3.xml"));
    TempPlayer.GetCurrentProgress().DiaryOpened = 1;
    SetDone(L"HintHogZone");
    ASSERT_EQ(AwaitTip(), L"HintOpenDiary");
    ASSERT_TRUE(Player.ClickMesh(L"TT_RockingHorse"));
    Game.Run(1);
    EXPECT_EQ(GetTip(), L"");
    EXPECT_THAT(Game.Drawn(), testing::Contains(testing::HasSubstr(L"It gallops all night")));
}

TEST_F(Tutorial, WhatSheHasFoundOutByHerselfIsNotTaught)
{
    const std::tuple<const wchar_t*, const wchar_t*, const wchar_t*> ways[] = {
        {L"Back_1.xml", L"mc_region_B1R3", L"HintRegionDelia"},
        {L"Back_1.xml", L"mc_region_B1R1", L"HintRegionKamin"},
        {L"Back_1.xml", L"mc_portal_B1B2", L"HintOpenPortal"},
        {L"Back_3.xml", L"mc_portal_B3B2", L"HintComeBack"}};
    ASSERT_TRUE(BeginEpisode(Game, L"0", {}));
    for (const auto& [place, click, tip] : ways)
    {
        SCOPED_TRACE(kvt::ToUtf8(tip));
        ASSERT_TRUE(JumpTo(Game, place, true));
        CurrentLogic().SetLogicValue(L"find", tip, ZoneActive);
        GetView()->RunAction(click);
        EXPECT_TRUE(IsDone(tip));
    }
}

TEST_F(Tutorial, TheFirstCloseUpSaysAfterAMomentHowItCloses)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_1_reg_3.xml"));
    CurrentLogic().SetLogicValue(L"find", L"HintCloseRegion", ZoneActive);
    Game.Run(0.5f);
    EXPECT_EQ(GetTip(), L"");
    Game.Run(0.2f);
    EXPECT_EQ(GetTip(), L"HintCloseRegion");
}

class InTheFirstCloseUp : public Tutorial
{
protected:
    void SetUp() override // she has the notebook, and its tip says where the close-up closes
    {
        ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_1_reg_3.xml"));
        ASSERT_TRUE(Player.ClickMesh(L"TF_B1Dnevnik"));
        Game.Run(2);
        ASSERT_EQ(AwaitTip(), L"HintCloseRegion");
    }
};

TEST_F(InTheFirstCloseUp, AnyOtherClickOnlySendsTheTipAway)
{
    for (const int after : {ZoneActive, ZoneDone})
    {
        ASSERT_TRUE(Player.ClickMesh(L"TMO_B1_reg_3"));
        Game.Run(1);
        EXPECT_EQ(GetTip(), L"");
        EXPECT_EQ(CurrentLogic().GetLogicValue(L"morph", L"B1_reg_3"), after);
    }
}

TEST_F(InTheFirstCloseUp, OneClickClosesItAsTheTipSays)
{
    Game.Click({444, 0, GetView()->GetViewOffsetY() - 170}); // the button of the frame
    Game.Run(2);
    EXPECT_FALSE(dynamic_cast<const CBaseRegion*>(GetView()));
}

TEST_F(Tutorial, ATipGoesByAClickOnItsTextButNotByItsTick)
{
    ASSERT_NO_FATAL_FAILURE(Begin(L"BOnlyFeatures"));
    ASSERT_TRUE(JumpTo(Game, L"Back_3_Hog.xml"));
    Game.Run(2);
    GetView()->RunAction(L"a_dust_gone_B3Hog");
    ASSERT_EQ(AwaitTip(), L"HintHogFeatures");
    Tick();
    Game.Run(1);
    ASSERT_EQ(GetTip(), L"HintHogFeatures");
    Tick();
    const kvtmath::AABBox3 box = GetBox().GetAABBox();
    Game.Click({(box.min.x + box.max.x) / 2, 0, box.max.z - 40});
    EXPECT_EQ(AwaitTip(), L"");
    EXPECT_TRUE(TempPlayer.TutorialFeatures);
}

TEST_F(Tutorial, ItsTickEndsAllHelpOfThisKindHoweverTheTipGoes)
{
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"its button", [this] { Dismiss(); }},
        {"what it points at", [this] { Player.ClickMesh(L"TR_B1R3"); }},
        {"something else", [this] { Player.ClickMesh(L"TCO_B1Kite"); }}};
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_1.xml"));
    for (const auto& [way, go] : ways)
    {
        SCOPED_TRACE(way);
        TempPlayer.Tutorial = TempPlayer.TutorialFeatures = TempPlayer.HelpTips = 1;
        CurrentLogic().SetLogicValue(L"find", L"HintRegionDelia", ZoneActive);
        ASSERT_TRUE(JumpTo(Game, L"Back_1.xml", true));
        ASSERT_EQ(AwaitTip(), L"HintRegionDelia");
        Tick();
        go();
        Game.Run(1);
        EXPECT_FALSE(TempPlayer.Tutorial || TempPlayer.TutorialFeatures || TempPlayer.HelpTips);
        EXPECT_EQ(AwaitTip(), L"");
    }
}

TEST_F(Tutorial, WhoeverHasOpenedTheNotebookByHerselfIsNotToldTo)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_1.xml"));
    TempPlayer.GetCurrentProgress().DiaryOpened = 1;
    g_pLogic->GetEpisod()->RunAction(L"a_hide_HintOpenDiary");
    ASSERT_TRUE(JumpTo(Game, L"Back_3.xml"));
    EXPECT_EQ(AwaitTip(), L"HintHogZone");
}

TEST_F(Tutorial, AnItemThatIsPutBackIsAskedForAgain)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_1_reg_1.xml"));
    GiveItem(L"B1Sovok");
    CurrentLogic().SetLogicValue(L"find", L"HintPanelVzatSovok", ZoneActive);
    ASSERT_EQ(AwaitTip(), L"HintPanelVzatSovok");
    FollowArrow();
    ASSERT_EQ(AwaitTip(), L"HintPrimenitSovok");
    g_pGamePanel->ReturnCarriedItem();
    EXPECT_EQ(AwaitTip(), L"HintPanelVzatSovok");

    ASSERT_TRUE(JumpTo(Game, L"Back_3_Hog.xml"));
    for (const wchar_t* tip : {L"HintHogFindHPush", L"HintHogVzatHPush"})
    {
        ASSERT_EQ(AwaitTip(), tip);
        FollowArrow();
    }
    ASSERT_EQ(AwaitTip(), L"HintHogPrimenitHPush");
    g_pGamePanel->ReturnCarriedItem();
    EXPECT_EQ(AwaitTip(), L"HintHogVzatHPush");
}

TEST_F(Tutorial, GoesOnWhenSheDoesNotWantToSeeTheDiary)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_3.xml"));
    TempPlayer.GetCurrentProgress().DiaryOpened = 1;
    ASSERT_EQ(AwaitTip(), L"HintOpenDiary");
    Dismiss();
    EXPECT_EQ(AwaitTip(), L"HintHogZone");
}

TEST_F(Tutorial, TheNotebookOpensAsItsTipSays)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_3.xml"));
    TempPlayer.GetCurrentProgress().DiaryOpened = 1;
    ASSERT_EQ(AwaitTip(), L"HintOpenDiary");
    Game.Click(Notebook);
    Game.Run(2);
    EXPECT_TRUE(g_pLogic->GetEpisod()->IsDiaryOrMapState());
}

TEST_F(Tutorial, TheDeskPointsAtTheHourglassOnlyOnceSheHasTheSand)
{
    ASSERT_NO_FATAL_FAILURE(JumpToAsBeginner(L"Back_3_reg_2.xml"));
    CurrentLogic().SetLogicValue(L"find", L"HintPMPlus", ZoneActive);
    SetDone(L"B100ChasyPesok");
    EXPECT_EQ(AwaitTip(), L"");

    SetDone(L"B100PesokVremeny");
    GetView()->RunAction(L"a_HintReloadTutorial_Back_3_reg_2");
    Game.Run(1);
    EXPECT_EQ(GetTip(), L"HintPMPlus");
    EXPECT_EQ(GetView()->RunAction(L"mc_TFP_B2Opener"), 0);
    EXPECT_EQ(GetView()->RunAction(L"mc_TFP_B2Opener", RunType::Ask), 1);
    EXPECT_EQ(GetView()->RunAction(L"a_global_ambient"), 1);
    EXPECT_THAT(HeardAfterClickOn(L"TT_DeskBooks"), testing::Contains(L"I_Poyavlenie_podskazki_1"))
        << "The tip comes once more, or she would think that the desk is dead";

    g_pLogic->GetEpisod()->RunAction(L"a_hide_HintPMPlus");
    EXPECT_EQ(GetTip(), L"");
    EXPECT_TRUE(IsDone(L"HintPMPlus"));
}

}
