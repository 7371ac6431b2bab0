// The diary by clicks in the built game, and the Engine's book, driven here as its scene would do it.

#include "App/Source/BaseAppSettings.h"
#include "Benches/FirstChapterWalk.h"
#include "Benches/MenuBench.h"
#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelTools.h"
#include "Interface/Windows/BookVH.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/WindowTips.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Points on the panel, clicked by position. The first one opens the diary and also closes it.
constexpr kvtmath::Vec3 DiaryButton{-452, 0, -290}, WayBack{0, 0, -378};

class TheDiary : public CMenuBench
{
protected:
    // Empty, so the base's preparation does not run: each test starts the game itself, with data
    // of its own where it needs them.
    void SetUp() override {}

    void Begin(const std::filesystem::path& data = {})
    {
        RestartToTitle(data);
        ASSERT_TRUE(BeginEpisode(*Game, L"0"));
        ASSERT_TRUE(CStoryPlayer(*Game, EPace::Hurried).WaitForHerTurn());
    }
    // The slot is filled after Begin, because Slot() means whichever progress is current at the
    // moment of the call.
    void BeginWithNotes(std::vector<std::wstring> notes, const std::filesystem::path& data = {})
    {
        Begin(data);
        Slot().DiaryOpened = 1;
        Slot().DiaryNotes = std::move(notes);
    }
    void PlayUntilNotes(size_t count)
    {
        CFirstChapterWalk walk(*Game);
        // Ends as well when the walk has no move left, so a note that never comes cannot keep the
        // loop going; the test's own checks then notice the shortage.
        while (Slot().DiaryNotes.size() < count && walk.MakeMove())
        {}
        ASSERT_TRUE(CStoryPlayer(*Game, EPace::Hurried).WaitForHerTurn());
        Wait(6); // its button has stopped beckoning
    }

    // The pointer rests on the point for a moment before the click. The long wait afterwards
    // covers the diary's opening or closing, on which the state checks that follow rely.
    void ClickAt(const kvtmath::Vec3& point)
    {
        Game->Move(point);
        Wait(0.1f);
        Game->Click(point);
        Wait(1.2f);
    }
    // The same button closes an open diary, so call this only while it is shut.
    bool Open()
    {
        ClickAt(DiaryButton);
        return IsOpen();
    }
    void ClickOn(const kvtgame::CGUIForm* window, const wchar_t* widget)
    {
        Game->Click(window, widget);
        Wait(0.5f);
    }
    // Takes the log's lines and empties it, so each call returns what has come since the last one.
    // An entry with a Count of 2 becomes two lines; a check for exactly one line therefore also
    // fails on a repeat.
    std::vector<std::wstring> Complaints()
    {
        std::vector<std::wstring> lines;
        for (const auto& entry : Game->Log().GetEntries())
        {
            lines.insert(lines.end(), size_t(entry.Count), entry.Text);
        }
        Game->Log().Clear();
        return lines;
    }

    static SProgressInfo& Slot() { return TempPlayer.GetCurrentProgress(); }
    static bool IsOpen() { return g_pLogic->GetEpisod()->GetState() == CBaseEpisod::DiaryOpen; }
    static bool IsPlayed() { return g_pLogic->GetEpisod()->GetState() == CBaseEpisod::Playing; }
    static bool Offers(const wchar_t* button) { return IsShown(g_pDnevnik->GetChild(button)); }
};

TEST_F(TheDiary, ComesOutOfTheReturnsBoxAndFillsWithTheStory)
{
    Begin();
    EXPECT_FALSE(Open());
    PlayUntilNotes(1);
    ASSERT_TRUE(Open());
    EXPECT_THAT(Drawn(), Contains(HasSubstr(L"No moon again")));
    EXPECT_FALSE(Offers(L"BLeft") || Offers(L"BLeftPage") || Offers(L"BRight") || Offers(L"BRightPage"));
    ClickAt(WayBack);

    PlayUntilNotes(2);
    ASSERT_TRUE(Open());
    EXPECT_THAT(Drawn(), Contains(HasSubstr(L"The ledger says"))) << "It opens at the new note";
    EXPECT_THAT(Drawn(), testing::Not(Contains(L"S_Book"))) << "She has a page of it, but it stays away";
    // Each note fills a spread of two numbered pages: the second note has 2 * 2 - 1 = 3 on the
    // left and 4 on the right.
    EXPECT_EQ(GetText(g_pDnevnik, L"LPageLeft") + GetText(g_pDnevnik, L"LPageRight"), L"34");
    EXPECT_TRUE(Offers(L"BLeft") && !Offers(L"BRight"));
    ClickOn(g_pDnevnik, L"BLeft");
    ClickAt(WayBack);
    ASSERT_TRUE(Open());
    EXPECT_THAT(Drawn(), Contains(HasSubstr(L"No moon again"))) << "Without one, where she has stopped reading";
    ClickOn(g_pDnevnik, L"BRightPage");
    EXPECT_EQ(Slot().DiaryPage, 2);
}

TEST_F(TheDiary, ClosesInEveryWayAndLeavesTheRemarksReadable)
{
    BeginWithNotes({L"p001"});
    // Each way starts from a freshly opened diary and must lead back to the running scene; Esc,
    // for one, must not bring up the pause menu as well.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"Esc", [&] { Game->Key(Key::Escape); }},
        {"its button", [&] { Game->Click(g_pDnevnik, L"BClose"); }},
        {"the panel's button", [&] { ClickAt(DiaryButton); }},
        {"the panel's arrow", [&] { ClickAt(WayBack); }},
    };
    for (const auto& [name, close] : ways)
    {
        SCOPED_TRACE(name);
        ASSERT_TRUE(Open());
        close();
        // Needed for the first two ways, which do not wait by themselves.
        Wait(1.2f);
        EXPECT_TRUE(IsPlayed() && g_GameState == GameState::InGame);
        EXPECT_EQ(g_pDnevnik->GetOpenProgress(), 0);
        EXPECT_EQ(g_pDialogManager->GetAlpha(), 1);
    }
}

TEST_F(TheDiary, IsHeldInTheSleevesThatSheWears)
{
    BeginWithNotes({L"p001"});
    for (const wchar_t* sleeves : {L"S_Notebook", L"S_NotebookAshore"})
    {
        ASSERT_TRUE(Open());
        std::vector<std::wstring> drawn = Drawn();
        // Both sleeve models begin with this prefix, so the exact match below also fails if the
        // two are drawn together.
        std::erase_if(drawn, [](const std::wstring& model) { return !model.starts_with(L"S_Notebook"); });
        EXPECT_THAT(drawn, ElementsAre(sleeves));
        ClickAt(WayBack);
        // Takes effect in the next round: the first is played without the coat, the second with
        // it.
        CurrentLogic().SetLogicValue(L"find", WearsShoreCoat, 1);
    }
}

TEST_F(TheDiary, AMessageWaitsInTheSceneBehindIt)
{
    BeginWithNotes({L"p001"});
    g_pHelpMessageWindow->Show(g_pLogic->GetEpisod(), 2, L"t_nose", {}, {}, false);
    Wait(1);
    EXPECT_THAT(Drawn(), Contains(L"ICO_02"));
    ASSERT_TRUE(Open());
    EXPECT_THAT(Drawn(), testing::Not(Contains(L"ICO_02")));
    ClickAt(WayBack);
    EXPECT_THAT(Drawn(), Contains(L"ICO_02"));
}

TEST_F(TheDiary, IsNotCoveredByWhatWasSaidInTheScene)
{
    BeginWithNotes({L"p001"});
    g_pLogic->GetEpisod()->GetLevel()->ShowTip(L"t_look_Heron", L"k_remark", L"tips_long");
    Wait(0.5f);
    // Without this the check behind the open diary would also pass if the remark had never
    // appeared.
    ASSERT_THAT(Drawn(), Contains(HasSubstr(L"our heron")));
    ASSERT_TRUE(Open());
    EXPECT_THAT(Drawn(), testing::Not(Contains(HasSubstr(L"our heron"))));
}

TEST_F(TheDiary, ANoteThatCannotBeHadCostsOneLineAndLeavesItsPageEmpty)
{
    const CAlteredGame data;
    data.Replace("Data/Interface/Note/p002.xml", "<Window>", "<Wind");
    // Four notes, of which just the first can be shown: the second is broken XML, the third has no
    // form, and the fourth is a path that leads out of the notes' folder.
    BeginWithNotes({L"p001", L"p002", L"p999", L"..\\Dnevnik"}, data.Get());
    // Beyond the last note, so opening has to bring it back to 4.
    Slot().DiaryPage = 9;
    Complaints();

    ASSERT_TRUE(Open());
    EXPECT_EQ(Slot().DiaryPage, 4);
    // From page 4 backwards. Each step must log a single line naming its note and leave the page
    // without a form; the third click on BLeft arrives at p001, which is drawn.
    for (const wchar_t* note : {L"Dnevnik", L"p999", L"p002"})
    {
        EXPECT_THAT(Complaints(), ElementsAre(HasSubstr(note)));
        EXPECT_EQ(g_pDnevnik->GetPages().GetForm(), nullptr);
        ClickOn(g_pDnevnik, L"BLeft");
    }
    EXPECT_THAT(Drawn(), Contains(L"S_Sketch"));
}

TEST_F(TheDiary, TheStoryGoesOnWithoutItAndWithoutTheBook)
{
    const CAlteredGame data;
    data.Replace("Data/Interface/Dnevnik.xml", "<Window>", "<Wind");
    data.Replace("Data/Interface/BookVHLevelMM.xml", "<Window>", "<Wind");
    RestartToTitle(data.Get());
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    EXPECT_THAT(Complaints(), Contains(HasSubstr(L"Dnevnik.xml")).Times(1));
    PlayUntilNotes(1);
    EXPECT_FALSE(Open());
    // The note is still collected although there is no diary to show it.
    EXPECT_THAT(Slot().DiaryNotes, ElementsAre(L"p001"));
}

TEST_F(TheDiary, ATickEndsTheTutorialOnlyWhenItsTipCloses)
{
    BeginWithNotes({L"p001", L"p002"});
    ASSERT_TRUE(Open());
    TempPlayer.Tutorial = 1;
    WindowTips::Show(L"MapFeatures", {.Point = {0, 0, 100}, .AlignV = CHintMenu::Bottom, .WithArrow = false});
    Wait(1);
    ClickAt({0, 0, g_pHintMenu1->GetAABBox().min.z + 100}); // the row above its button
    // The box is ticked, but the tutorial is still on until the tip closes.
    ASSERT_TRUE(g_pHintMenu1->GetCheck() && TempPlayer.Tutorial);
    ClickOn(g_pDnevnik, L"BRight");
    EXPECT_EQ(Slot().DiaryPage, 1) << "That click was the tip's";
    EXPECT_FALSE(TempPlayer.Tutorial);

    // Switched on again after the tip has gone: the old tick must not end it a second time.
    TempPlayer.Tutorial = 1;
    Wait(1);
    EXPECT_TRUE(TempPlayer.Tutorial);
}

// Adds the book to the diary's fixture. No scene runs it here, so a hook updates it after each
// frame, and the waits and clicks inherited from the diary move it along.
class TheEnginesBook : public TheDiary
{
protected:
    // Gives her the pages p001, p002 and so on, then lays the book out. The log is emptied at the
    // end, so later complaints come from the test's own steps.
    void LayOut(int pages, bool frozen = false)
    {
        Begin();
        for (int page = 1; page <= pages; ++page)
        {
            Slot().BonusParts.push_back(kvt::Format(L"p%.3d", page));
        }
        g_pBookVH->Init(g_pLogic->GetEpisod(), true, frozen);
        Game->AfterFrame = [] { g_pBookVH->Update(LongFrame, BaseAppSettings.MouseCursor); };
        Wait(0.5f);
        Complaints();
    }
    void ClickCover() { ClickAt(g_pBookVH->GetChild(L"BOpenBook")->GetPosition3D()); }
};

TEST_F(TheEnginesBook, HasNinePagesAndKeepsItsPlace)
{
    LayOut(9);
    EXPECT_FALSE(g_pBookVH->IsBusy());
    ClickCover();
    ASSERT_TRUE(g_pBookVH->IsBusy());
    EXPECT_FALSE(g_pBookVH->GetChild(L"BLeftBook")->GetEnable());
    // Nine clicks for nine pages: eight of them turn, and the ninth must do nothing. One step back
    // therefore gives page 8, which the book has to keep while it is closed.
    for (int page = 1; page <= 9; ++page)
    {
        EXPECT_EQ(GetText(g_pBookVH, L"BookNumerationLeft"), std::to_wstring(page));
        EXPECT_NE(g_pBookVH->GetPages().GetForm(), nullptr);
        ClickOn(g_pBookVH, L"BRightBook");
    }
    EXPECT_FALSE(g_pBookVH->GetChild(L"BRightBook")->GetEnable());
    ClickOn(g_pBookVH, L"BLeftBook");
    ClickOn(g_pBookVH, L"BCloseBook");
    EXPECT_FALSE(g_pBookVH->IsBusy());
    ClickCover();
    EXPECT_EQ(g_pBookVH->GetPages().GetPage(), 8);
    EXPECT_THAT(Complaints(), IsEmpty());

    g_pBookVH->ReturnToCover();
    Wait(1.5f);
    EXPECT_FALSE(g_pBookVH->IsBusy());
    g_pBookVH->Close();
    Wait(0.5f);
    // Once closed, the book returns 0 from its update.
    EXPECT_EQ(g_pBookVH->Update(0, nullptr), 0);
}

TEST_F(TheEnginesBook, IsStillThereAfterALookIntoTheDiary)
{
    LayOut(1);
    // Set after LayOut, which begins the episode anew. The cover must still answer to clicks when
    // the diary has been opened and shut in between.
    Slot().DiaryOpened = 1;
    ASSERT_TRUE(Open());
    ClickAt(WayBack);
    ASSERT_TRUE(IsPlayed());
    ClickCover();
    EXPECT_TRUE(g_pBookVH->IsBusy());
}

TEST_F(TheEnginesBook, IsReachedFromThePauseMenuAlsoOutOfTheDiary)
{
    BeginWithNotes({L"p001"});
    ASSERT_TRUE(Open());
    Game->Click(g_pGamePanel, L"BMenu");
    ASSERT_TRUE(Reaches(GameState::PauseMenu));
    Press(g_pEscMenu, L"BMagicMachine");
    EXPECT_TRUE(Until([] { return IsPlayed() && g_pLogic->GetEpisod()->GetLevel()->GetName() == MagicMachineScene; }));
}

TEST_F(TheEnginesBook, StaysShutWhileFrozen)
{
    LayOut(1, true);
    ClickCover();
    EXPECT_FALSE(g_pBookVH->IsBusy());
}

TEST_F(TheEnginesBook, NoButtonLeadsToASceneThatTheEpisodeLacks)
{
    const CAlteredGame data;
    // The episode loses this scene while the player's progress says that the machine is open. The
    // panel's button must then bring a message without a line in the log, and the pause menu must
    // not show its button at all.
    data.Replace("Data/Logic/Episod_0.xml", R"(<Level File="Data\Logic\Episod_0_Back_MM.xml" />)", "");
    Begin(data.Get());
    TempPlayer.MagicMachineOpened = 1;
    g_pGPSubMenuVH->Open();
    Wait(1.2f);
    Complaints();
    ClickOn(g_pGPSubMenuVH, L"BMagicMachine");
    EXPECT_THAT(Complaints(), IsEmpty());
    ASSERT_TRUE(g_pGameMsgWnd2->GetVisible());
    Game->ClickWhenOpen(g_pGameMsgWnd2, L"GameMsgWnd_BtOk");
    Wait(1);
    ASSERT_FALSE(g_pGameMsgWnd2->GetVisible());
    Escape();
    ASSERT_TRUE(Reaches(GameState::PauseMenu));
    EXPECT_FALSE(IsShown(g_pEscMenu->GetChild(L"BMagicMachine")));
}

}
