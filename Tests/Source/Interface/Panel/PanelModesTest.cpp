/*
 * Drives the game panel through a bench that places the cursor, clicks and runs frames for a given
 * number of seconds, then reads back slide offsets, modes, items and what was drawn. Player state,
 * the next game state and the pointers to notices and windows are globals, so a test that points
 * one at a local object sets it back to null before that object is destroyed. Time matters
 * throughout: slides, dialogs and notices advance only while frames run, so checks come after a
 * run long enough for the change to finish. The last tests take files or widgets away and expect
 * the panel to stay playable.
 */
#include "Benches/PanelBench.h"
#include "Benches/PlaceTest.h"

#include "App/Source/AppConfig.h"
#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "GameState.h"
#include "Interface/Panel/DialogInterface.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/TaskMove.h"
#include "Levels/BackObject.h"
#include "Logic/Logic.h"
#include "Players/Collectibles.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Key.h"

#include <gmock/gmock.h>

namespace {

using Bench = CPanelBench;
using kvtmath::Vec3;
using testing::ElementsAre;

// An offset of 0 is the board fully in view and -85 is its resting place out of view. The answer
// depends on where the board already is, not only on the cursor, which is why one point is tried
// twice.
TEST(PanelSlide, TheBoardComesWhenCalledAndStaysWhenLockedOrNeeded)
{
    Bench panel;
    const auto offsetWithCursorAt = [&](const Vec3& point) {
        panel.Move(point);
        panel.Run(1);
        return panel->GetSlideOffset();
    };
    // At z -320 the cursor is too high to call the board, so it stays at -85. Once the lower edge
    // has brought it out, the same point lies on the board and holds it at 0.
    EXPECT_EQ(offsetWithCursorAt({200, 0, -320}), -85);
    EXPECT_EQ(offsetWithCursorAt(Bench::LowerEdge), 0);
    EXPECT_EQ(offsetWithCursorAt({200, 0, -320}), 0) << "The board itself keeps it in view";
    panel.Click(panel.PlaceOf(L"BLockOpen"));
    EXPECT_EQ(offsetWithCursorAt(Bench::Nothing), 0);
    panel.Click(panel.PlaceOf(L"BLockClose"));
    EXPECT_EQ(offsetWithCursorAt(Bench::Nothing), -85);

    // The cursor rests over nothing here, so each offset comes from the mode alone.
    for (const auto& [mode, offset] : {std::pair(L"hpush", 0), {L"dialog_gp_down", -285}, {L"dialog_gp_up", 0}})
    {
        panel->SetMode(mode);
        EXPECT_EQ(offsetWithCursorAt(Bench::Nothing), offset) << mode;
    }
}

TEST(PanelSlide, ALargerViewTakesCornersAndBoardToItsEdges)
{
    Bench panel;
    // Read before the view grows, as the base that the shifted position is compared with.
    const Vec3 hint = panel->GetHintButtonPos();
    panel.Give(L"Scoop");
    BaseAppSettings.InterfaceOffsetX = 171;
    BaseAppSettings.InterfaceOffsetY = 66;
    panel->ReInitLayout();
    // The second call must not add the offsets again: the hint button moves by 171, not by 342.
    panel->ReInitLayout();
    panel->SetMode(L"dialog_gp_up");
    panel.Run(0.2f);
    panel->SetMode(L"push");
    EXPECT_EQ(panel->GetHintButtonPos(), (hint + Vec3{171, 0, -66}));
    panel.Take(L"Scoop");
    EXPECT_TRUE(panel->IsCarrying(L"Scoop"));
    // -66 is the fully shown board in the larger view, the 0 of the other tests lowered by
    // InterfaceOffsetY.
    EXPECT_EQ(panel->GetSlideOffset(), -66);
}

TEST(PanelSlide, ATipThatPointsAtAnItemKeepsTheBoardInView)
{
    Bench panel;
    // The order matters: HintPMPlus brings the board out, and HintMap must then let it slide back
    // to -85 within its second.
    for (const auto& [tip, offset] : {std::pair(L"HintPMPlus", 0), {L"HintMap", -85}})
    {
        panel.ShowTip(tip);
        panel.Run(1);
        EXPECT_EQ(panel->GetSlideOffset(), offset) << tip;
    }
}

TEST(PanelNotices, OneThatSlidesInIsSteppedInEveryModeTakesTheCursorAndEndsWithTheScene)
{
    // Stands in for the task notice by registering itself in the global pointer. It is declared
    // before the bench and so destroyed after it, which keeps the pointer valid for the bench's
    // whole life.
    struct CNotice : CTaskMove
    {
        CNotice() { g_pTaskMove = this; }
        ~CNotice() override { g_pTaskMove = nullptr; }
        // Counting time down shows how often the panel steps the notice: after one second 5
        // becomes 4, while no step would leave 5 and a double step would give 3.
        int Update(float dt, Cursor) override
        {
            Timer -= dt;
            return 0;
        }
        void Hide() override { Timer = 0; }
        // Ignores the position, so while its time lasts the notice claims the cursor everywhere.
        bool IsCursorOver(Cursor) const override { return Timer > 0; }
        float Timer = 0;
    } notice;
    Bench panel;
    for (const wchar_t* mode :
         {L"dialog", L"dialog2", L"dialog_gp_down", L"dialog_gp_up", L"hog", L"hpush", L"minigame", L"push"})
    {
        panel->SetMode(mode);
        notice.Timer = 5;
        panel.Run(1);
        EXPECT_NEAR(notice.Timer, 4, 0.05f) << mode;
    }
    // The loop ends in push mode with about 4 seconds left on the notice, so it claims this click
    // and the scoop's value is still 1.
    panel.Click(Bench::Scoop);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"find", L"Scoop"), 1) << "It lies behind the notice";
    // Time is still left on the timer at this point, so the 0 checked next comes from Hide and not
    // from the countdown.
    panel->ResetPanel();
    EXPECT_EQ(notice.Timer, 0);
}

TEST(PanelCursor, ScenesLearnWhereTheCursorIsNotTheirs)
{
    Bench panel;
    // The locked board gets a second to slide out, so that the board points below really lie on
    // it.
    TempPlayer.PanelLocked = 1;
    panel.Run(1);
    // The result depends on the areas asked for as much as on the point. {200, 0, -340} counts
    // with Board but not with 0, the left corner counts even with 0, and the hint button counts
    // with HintButton but not with Board.
    const struct
    {
        const char* Where;
        Vec3 Point;
        int Areas;
        bool Over;
    } cases[] = {{"scene", Bench::Nothing, PanelArea::All, false},
                 {"board", {200, 0, -340}, PanelArea::Board, true},
                 {"board, not asked for", {200, 0, -340}, 0, false},
                 {"tip of the way back", {0, 0, -306}, PanelArea::Board, false},
                 {"left corner", {-470, 0, -370}, 0, true},
                 {"hint", panel.PlaceOf(L"BHint"), PanelArea::Board, false},
                 {"hint as interface", panel.PlaceOf(L"BHint"), PanelArea::HintButton, true}};
    for (const auto& [where, point, areas, over] : cases)
    {
        panel.Move(point);
        EXPECT_EQ(panel->IsCursorOverInterface(panel.Engine().Cursor(), areas), over) << where;
    }
    // A missing cursor is over nothing and must not be dereferenced.
    EXPECT_FALSE(panel->IsCursorOverInterface(nullptr));
}

TEST(PanelCursor, AFingerIsShownTheExitsForAWhile)
{
    Bench panel;
    CGlobalMouseGetInstance2()->SetTouch(true);
    panel.Click(Bench::Nothing);
    panel.Run(1);
    panel.Click(panel.PlaceOf(L"B_Move"));
    // The arrows are still there after 4.8 seconds and gone 0.3 seconds later, which pins the end
    // of their time between the two checks.
    panel.Run(4.8f);
    EXPECT_TRUE(panel.Parts().MoveArrows.AreShown());
    panel.Run(0.3f);
    EXPECT_FALSE(panel.Parts().MoveArrows.AreShown());
}

TEST(PanelModes, TheWheelAsksForThePauseMenu)
{
    Bench panel;
    panel.Click(panel.PlaceOf(L"BMenu"));
    panel.Run(0.1f);
    EXPECT_EQ(g_NextGameState, GameState::PauseMenu);
}

TEST(PanelModes, EscPausesAlsoOverACloseUpWhichStaysOpen)
{
    // The first script opens Drawer.xml as a close-up when the drawer region is clicked; the
    // second belongs to the close-up itself.
    Bench panel({.Scripts = "<Action Name='mc_region_Drawer'><Run Type='Region' par1='Drawer.xml'/></Action>",
                 .DrawerScripts = "<Action Name='mc_free_Any'/>"});
    panel.Episode().OpenSimpleObject(L"region", L"Drawer", {}, {}, false, 0);
    panel.Click(Bench::Drawer);
    panel.Run(2);
    // The key call is handed a frame to run, so that the panel gets to see the key. The two
    // seconds afterwards would be enough to notice a close-up that Esc had begun to close.
    panel.Engine().Key(Key::Escape, [&] { panel.Frame(); });
    panel.Run(2);
    EXPECT_EQ(g_NextGameState, GameState::PauseMenu);
    EXPECT_TRUE(panel->GetOpenRegion());
}

// Samples one pixel at the left edge, halfway down the window. Its colour before any mode is set
// stands for the bare scene, and a different colour means that a bar covers it.
TEST(PanelModes, DarkBarsStandComeAndGoByTheirWords)
{
    Bench panel({.Width = 1024, .Height = 768});
    const auto look = [&] { return panel.Picture().At(0, 350); };
    const uint32_t scene = look();
    // The first flag is checked right after the word is set, the second 1.1 seconds later.
    // dialog_dark_up must start without bars although dialog_dark has just left them standing, so
    // each word sets its own starting state.
    for (const auto& [word, begins, ends] :
         {std::tuple(L"dialog_dark", true, true), {L"dialog_dark_up", false, true}, {L"dialog_dark_down", true, false}})
    {
        panel->SetMode(word);
        EXPECT_EQ(look() != scene, begins) << word;
        panel.Run(1.1f);
        EXPECT_EQ(look() != scene, ends) << word;
    }
}

TEST(PanelModes, UnknownWordsChangeNothingAndANewSceneBeginsWithTheInventory)
{
    Bench panel;
    panel.Give(L"Scoop");
    panel->SetMode(L"minigame", L"t_rings");
    // Mode words are matched with their case: "Push" is not "push", so the minigame goes on.
    panel->SetMode(L"Push");
    EXPECT_EQ(panel->GetMode(), CGamePanel::Minigame);
    panel->AddHogPushItem(L"Mop");
    panel->TakeItemOnCursor(L"Scoop");

    // The reset has three things to undo: the minigame mode, the scoop on the cursor and the
    // hidden-object item. The scoop goes back to its place in the inventory, while the mop is
    // dropped.
    panel->ResetPanel();
    EXPECT_EQ(panel->GetMode(), CGamePanel::Push);
    EXPECT_TRUE(panel->IsCarryingNothing());
    EXPECT_FALSE(panel->HasItem(L"Mop"));
    EXPECT_EQ(panel.FindInInventory(L"Scoop")->State, SPanelItem::Resting);
}

TEST(PanelModes, ANewPageIsShownOnlyToThePlayerWhoHasFoundIt)
{
    Bench panel;
    // The diary is destroyed before the bench, so the global pointer has to be cleared at the end
    // of the test.
    CDnevnik diary;
    g_pDnevnik = &diary;
    TempPlayer.GetCurrentProgress().DiaryOpened = 1;
    // Collects what one rendering of the book draws; an empty result means that no new page is
    // being shown.
    const auto openBook = [&] { return GetDrawn([&] { g_pGamePanelVH->RenderDiaryOpening(&panel.Episode()); }); };
    panel->HighlightDiaryButton();
    panel.Run(1);
    EXPECT_THAT(openBook(), testing::Not(testing::IsEmpty()));
    // Setting an episode ends the highlight even when it is the same object, because the call
    // itself marks the new scene.
    panel->SetEpisod(&panel.Episode()); // the next one's
    EXPECT_THAT(openBook(), testing::IsEmpty());
    g_pDnevnik = nullptr;
}

TEST(PanelModes, ItemsWordsAndCountsFollowTheLanguage)
{
    Bench panel;
    panel.Give(L"Scoop");
    panel->AddHogPushItem(L"Mop");
    panel.OpenShelf();
    // Both words carry the same German text, so they share one line that counts them as "(2)". The
    // %s must come through unchanged, which shows that the text isn't used as a format string.
    panel.Engine().Write(L"Data\\Localisation\\de\\Texts.xml", R"(<Texts>
        <Section Name="k_predmet"><Text Key="t_sovok">Schaufel</Text></Section>
        <Section Name="k_bench"><Text Key="w1">100 %s Eule</Text><Text Key="w2">100 %s Eule</Text></Section></Texts>)");
    panel.Engine().SetLanguage(L"de");
    g_pLogic->ReLoadTexts();
    panel->ReLoadTexts();
    EXPECT_EQ(panel.FindInInventory(L"Scoop")->Text, L"Schaufel");
    EXPECT_EQ(panel.Parts().HogWords.GetLines()[0].Label->GetText(), L"100 %s Eule (2)");
    EXPECT_EQ(panel->GetChild<kvtgame::CGUILabel>(L"LOstalosUse")->GetText(), L"1");
}

// A talk can end by running out, by a click on the scene or by the skip button. Each way must run
// the end action exactly once, so the count goes 1, 2, 3 over the rounds.
TEST(PanelDialog, ItsEndIsToldOnceHoweverItComes)
{
    Bench panel({.Scripts = Bench::Counting("a_dialog_end")});
    panel.Engine().Write(L"Talk.xml", "<Dialog EndTime='10'><SkipTime Time='10'/></Dialog>");
    const kvtmath::Rect2 skip = g_pDialogInterface->GetChild(L"BSkip")->GetRectRender();
    // The first way waits: 3.5 seconds have passed before it and 7 more make 10.5, just beyond the
    // EndTime of 10.
    const std::function<void()> ways[] = {[&] { panel.Run(7); }, [&] { panel.Click(Bench::Nothing); },
                                          [&] {
                                              panel.Click({(skip.x1 + skip.x2) / 2, 0, (skip.y1 + skip.y2) / 2});
                                          }};
    int ends = 0;
    for (const auto& end : ways)
    {
        panel->SetMode(L"dialog");
        panel.Run(0.1f);
        panel->StartDialog(L"Talk.xml");
        panel->ResumeDialogClearGuard(); // it runs already
        panel.Click(Bench::Nothing);     // too early: it may be the click that began the talk
        panel.Run(3.5f);
        // At 3.5 of 10 seconds the count still stands where the previous round left it, so neither
        // the second resume nor the early click has ended the talk.
        EXPECT_EQ(Bench::CountRuns(), ends);
        // Checked in all three rounds before the end comes, so waiting and clicking on the scene
        // don't count as a skipped scene. The button in the last round brings the value to 1.
        EXPECT_EQ(TempPlayer.SkippedScenesMain, 0);
        end();
        panel.Run(1);
        EXPECT_EQ(Bench::CountRuns(), ++ends);
    }
    EXPECT_EQ(TempPlayer.SkippedScenesMain, 1);
}

// Cheats stay off until a test calls SwitchOn, so a test can try the same word before and after.
// Panel is declared first because SwitchOn writes the configuration through its engine and then
// loads it into Config.
class PanelCheats : public testing::Test
{
protected:
    // Returns void because ASSERT_TRUE can only be used in such a function.
    void SwitchOn()
    {
        Panel.Engine().Write(L"DataUnpack\\config.xml", "<Config><SaveDir Value='Test'/><Cheat Value='1'/></Config>");
        ASSERT_TRUE(Config.Load() >= 0 && Config.IsCheatOn());
    }
    // The command is a global read during the frame. Clearing it right after that frame keeps
    // later frames from carrying it out again.
    void Enter(const wchar_t* line)
    {
        g_CheatCommand = line;
        Panel.Frame();
        g_CheatCommand.clear();
    }

    Bench Panel{{.Scripts = Bench::Counting("end_hog_Room.xml")}};
    CAppConfig Config;
};

TEST_F(PanelCheats, WordsAndKeysAreOnlyHeardWithCheatsOn)
{
    const auto pressO = [&] { Panel.Engine().Key('O', [&] { Panel.Frame(); }); };
    Enter(L"gpoff");
    // Hidden is set by hand first, so the check also shows that a frame without cheats brings the
    // panel back.
    Panel->SetHidden(true);
    pressO();
    EXPECT_FALSE(Panel->IsHidden());
    EXPECT_EQ(Bench::CountRuns(), 0);

    SwitchOn();
    // Words are read without regard to case and numbers are padded to three digits: "ADDG 5" gives
    // g005 and "addvh 12" gives p012. "addg" without a number adds nothing, so just two goals are
    // expected.
    for (const wchar_t* line : {L"gpoff", L"ADDG 5", L"addg 123", L"addg", L"addvh 12", L"hint3"})
    {
        Enter(line);
    }
    pressO();
    EXPECT_TRUE(Panel->IsHidden());
    EXPECT_EQ(Bench::CountRuns(), 1);
    EXPECT_THAT(TempPlayer.GetCurrentProgress().Goals, ElementsAre(L"g005", L"g123"));
    EXPECT_THAT(TempPlayer.GetCurrentProgress().BonusParts, ElementsAre(L"p012"));
    Panel.Run(3.1f);
    EXPECT_TRUE(Panel->GetChild(L"BHint")->GetVisible());
}

TEST_F(PanelCheats, FindsAreGivenAndTakenByWords)
{
    // These windows are destroyed before the fixture's panel, hence the pointers set to null at
    // the end.
    CGhostObjectMove fidgets;
    CCollectionMove overdueThings;
    CBookVHMove pages;
    g_pGhostObjectMove = &fidgets;
    g_pCollectionMove = &overdueThings;
    g_pBookVHMove = &pages;
    SwitchOn();
    // Returns a function instead of a number, because the table is built before the words are
    // entered and the counter has to be read afterwards.
    const auto count = [](int counter) { return [=] { return TempPlayer.GetCollectibleCount(counter); }; };
    // The rows run in order on one player and build on each other: allmorf brings the fidgets to
    // 30, and delcoll later has to bring the same counter back to 0.
    const struct
    {
        const wchar_t* Line;
        std::function<int()> Get;
        int Value;
    } cases[] = {{L"addmenu", [] { return TempPlayer.Achievements.front(); }, 1},
                 {L"addmorf", count(Collectibles::Fidgets), 2},
                 {L"allmorf", count(Collectibles::Fidgets), 30},
                 {L"addcoll", count(Collectibles::FirstKind), 2},
                 {L"allcoll", count(Collectibles::FirstKind), 7},
                 {L"addmm", count(6), 1},
                 {L"allmm", count(Collectibles::EngineParts), -1},
                 {L"allvh", count(Collectibles::Pages), 9},
                 {L"delcoll", count(Collectibles::Fidgets), 0},
                 {L"tapmove", [&] { return Panel->IsTapMove(); }, 1},
                 {L"logs", [&] { return Panel->IsLogTexts(); }, 1}};
    for (const auto& [line, get, value] : cases)
    {
        Enter(line);
        EXPECT_EQ(get(), value) << line;
    }
    g_pGhostObjectMove = nullptr;
    g_pCollectionMove = nullptr;
    g_pBookVHMove = nullptr;
}

using TheBuiltStory = CPlaceTest;

// One episode serves the whole list; the scene name only picks the action, such as
// end_hog_Back_3_Hog.xml. Scenes 16 and 38 come twice, since one action has to end either of their
// searches.
TEST_F(TheBuiltStory, HasAListForEachSearchThatTheKeyEnds)
{
    ASSERT_TRUE(BeginIn(L"Back_6_Hog.xml"));
    for (const auto& [scene, search] : {std::pair(L"Back_3_Hog", L"H3Shelf"),
                                        {L"Back_6_Hog", L"H6Loft"},
                                        {L"Back_16_Hog", L"H16Shed"},
                                        {L"Back_16_Hog", L"H16Candles"},
                                        {L"Back_24_Hog_2", L"H24Kitchen"},
                                        {L"Back_38_Hog", L"H38Store"},
                                        {L"Back_38_Hog", L"H38Yarn"}})
    {
        CBaseEpisod& episode = *g_pLogic->GetEpisod();
        // The search is opened first so that the action has something to end.
        episode.OpenComplexObject(L"hog", search, {}, {}, false);
        episode.RunAction(L"end_hog_" + std::wstring(scene) + L".xml");
        EXPECT_EQ(CurrentLogic().GetComplexObjectValue(L"hog", search), ZoneDone) << search;
    }
}

// Each message stands for three seconds. Its text is read one second in, away from the change, and
// the remaining two seconds lead to the next message.
TEST_F(PanelCheats, TheHelpMessagesCanBeReadInARow)
{
    CHelpMessageWindow window;
    g_pHelpMessageWindow = &window;
    ASSERT_GE(window.Load(L"Data\\Interface\\HelpMessageWindow.xml", KVT_LM_GEOMETRY), 0);
    SwitchOn();
    Enter(L"help 1");
    // A set drops duplicates, so a size of 16 proves that the messages all differ.
    std::set<std::wstring> texts;
    for (int message = 1; message <= 16; ++message)
    {
        Panel.Run(1);
        EXPECT_TRUE(window.GetVisible()) << message;
        texts.insert(window.GetChild<kvtgame::CGUILabel>(L"LHelpMessage_01")->GetText());
        Panel.Run(2);
    }
    EXPECT_EQ(texts.size(), 16u);
    EXPECT_FALSE(texts.contains(L""));
    Panel.Run(0.1f);
    EXPECT_FALSE(window.GetVisible());

    Enter(L"help 1");
    // Four seconds is past the first message's three, so a row that was still running would be
    // showing its second message by now.
    Enter(L"stophelp");
    Panel.Run(4);
    EXPECT_FALSE(window.GetVisible());
    g_pHelpMessageWindow = nullptr;
}

TEST(PanelDamage, WithoutItsDrawingsAndTextsEveryModeStillPlays)
{
    // These names are withheld from the bench, so the panel has to start without models, textures,
    // points, texts and item data.
    Bench panel({.Without = {"I_Game_panel.KVTM", "I_Game_panel.KVTT", "I_Game_panel.KVTP", "DialogInterface.KVTM",
                             "Cur_shest.KVTM", "Strelki.tga", "Hint.xml", "B1Sovok.KVTM", "Items.xml"}});
    EXPECT_TRUE(panel.Engine().Log().Contains(L"Load game panel PredmetBig_01_T"));
    EXPECT_FALSE(panel->GetDarkScreen());
    TempPlayer.PanelLocked = 1;
    panel.Give(L"Mop");
    panel.Give(L"Scoop");
    // With the points file gone the built-in slots apply. The scoop was given second, so it sits
    // one step of 86 to the right of -258, at -172.
    EXPECT_EQ(panel.SlotOf(L"Scoop"), (Vec3{-258 + 86, 0, -341})) << "The usual slots serve";
    panel.Take(L"Scoop");
    EXPECT_TRUE(panel->IsCarrying(L"Scoop"));
    panel->ShowHintOnItem(L"Mop");

    panel.OpenShelf();
    panel.Click(Bench::Hidden(1));
    EXPECT_THAT(panel.Parts().HogWords.GetLines()[0].Ids, ElementsAre(2));
    for (const wchar_t* mode :
         {L"hog2", L"hog_same_predmet", L"hpush", L"hpush_form", L"minigame", L"minigame_push", L"dialog", L"dialog2",
          L"dialog_dark", L"dialog_dark_up", L"dialog_dark_down", L"dialog_gp_down", L"dialog_gp_up"})
    {
        // "%s%n" would read and write through absent arguments if it reached a printf-style call
        // as the format, so the parameter has to be treated as plain text.
        panel->SetMode(mode, L"%s%n");
        panel->StartDialog(L"Missing.xml");
        panel->ResumeDialogClearGuard();
        panel->ReLoadTexts();
        panel.Run(0.5f);
    }

    TempPlayer.SetPlotTimeChangeState(SInfoPlayer::PlotTimePending);
    panel->StartPlotTimeChange();
    // Ten seconds must be enough for the pending change to report itself done, even with nothing
    // to draw.
    panel.Engine().Run(10, [&] { panel->UpdatePlotTimeChange(CTestEngine::FrameTime); });
    EXPECT_TRUE(TempPlayer.IsPlotTimeChangeDone()) << "Else the scene would never begin";
    panel.Engine().Log().Clear();
}

TEST(PanelDamage, AFormWithoutWidgetsStillKeepsItsItems)
{
    Bench panel;
    panel.Engine().Write(L"Empty.xml", "<Form/>");
    // Loads an empty form over the bench's finished panel, so the calls after it find no buttons,
    // labels or slots.
    ASSERT_EQ(panel->Load(L"Empty.xml", KVT_LM_GEOMETRY), 0);
    panel.Give(L"Gear", 2, 5);
    panel.Give(L"Box");
    panel.Take(L"Gear");
    EXPECT_TRUE(panel->IsCarrying(L"Gear"));
    panel.OpenShelf();
    panel.Click(Bench::Hidden(3));
    panel.Run(1);
    panel->SetMode(L"minigame", L"t_rings");
    panel.Run(1);
    // With no hint button in the form, the position falls back to the zero vector.
    EXPECT_EQ(panel->GetHintButtonPos(), Vec3{});
    EXPECT_LT(panel->Load(L"Missing.xml", KVT_LM_GEOMETRY), 0);
    panel.Engine().Log().Clear();
}

}
