/*
 * Drives the title, the intro film, the main menu and the play menu by keys, clicks and frame
 * steps, and checks which state the game lands in, what it draws and what the player's record then
 * holds. FirstScreens runs the whole game, so a request put into g_NextGameState is carried out by
 * the next steps. PlayMenu owns a bare CPlayMenu on a test engine, where such a request stays put
 * and can be read. Both work on the global TempPlayer, whose name, difficulty and endings decide
 * where a button leads. A restart comes first in a test or a pass, and changes to the windows
 * follow it.
 */
#include "Interface/Menus/MainMenu.h"

#include "Benches/MenuBench.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/MoreGames.h"
#include "Logic/Logic.h"
#include "Players/Difficulty.h"
#include "Players/Ending.h"
#include "Tavo/Core/ScriptFunctions.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Render/RenderSystem.h"

using namespace GameState;
using testing::Contains;
using testing::Not;

namespace {

// Each test begins at the title, before the film; those that need the menu itself call
// GoToMainMenu() first.
class FirstScreens : public CMenuBench
{
protected:
    void SetUp() override { RestartToTitle(); }

    // The name and the difficulty have to be set before the click: B_play asks for whichever of
    // the two is lacking and opens the play menu only when both are there. A failed ASSERT leaves
    // just this helper, not the test that called it.
    void OpenPlayMenu()
    {
        ASSERT_TRUE(Game->GoToMainMenu());
        TempPlayer.Name = L"Anna";
        TempPlayer.DifficultyMode = DifficultyMode::Casual;
        Game->Click(g_pMainMenu, L"B_play");
        Game->WaitUntilOpen(g_pPlayMenu);
    }
};

TEST_F(FirstScreens, ANewPlayerClicksHerWayIntoTheGameAndComesBackTheNextDay)
{
    ASSERT_TRUE(Game->GoToGameAsNewPlayer(L"Anna"));
    EXPECT_TRUE(Game->WaitFor([] { return g_pLogic->IsStarted(); }));

    Restart();
    // After the restart the greeting must come from the saved player, with the placeholder gone.
    EXPECT_THAT(Drawn(), testing::AllOf(Contains(L"Anna"), Not(Contains(L"Your name here"))));
    ASSERT_TRUE(Game->GoToGameAsKnownPlayer());
    EXPECT_EQ(0, TempPlayer.ProgressIndex);
    EXPECT_TRUE(Game->WaitFor([] { return !IsShown(g_pPlayMenu); })) << "The story takes the screen";
    EXPECT_THAT(Drawn(), Not(Contains(L"S_House")));
}

TEST_F(FirstScreens, TheTitleWaitsAndTheIntroLeadsToTheMenuByItself)
{
    g_pNoSoundMenu->SetVisible(false); // with a sound card or without
    // One large step in a single call: the title must still be waiting for a key or a click
    // afterwards.
    g_pMainMenu->UpdateBackground(60, nullptr);
    EXPECT_THAT(Drawn(), testing::AllOf(Contains(L"Click to begin"), Not(Contains(L"S_House"))));

    Game->Key(Key::Space);
    // 9.2 s after the key the film still covers everything. At 9.7 s the house is drawn although
    // the state is still Title, so the picture of the menu comes before the change of state.
    Wait(9.2f);
    EXPECT_THAT(Drawn(), testing::AllOf(Not(Contains(L"Click to begin")), Not(Contains(L"S_House"))));
    Wait(0.5f);
    EXPECT_THAT(Drawn(), Contains(L"S_House")) << "The menu shows through the end of the film";
    EXPECT_EQ(Title, g_GameState);
    EXPECT_TRUE(Game->WaitForState(MainMenu, 1));

    // A machine without a sound card may log complaints about it; anything else above Info fails
    // the test.
    for (const auto& entry : Game->Log().GetEntries())
    {
        EXPECT_TRUE(entry.Kind == kvtcore::ELogKind::Info || entry.Text.find(L"sound") != std::wstring::npos)
            << entry.Text;
    }
}

TEST_F(FirstScreens, WithoutAGraphicsCardTheIntroIsTheSmallFilm)
{
    const CAlteredGame data;
    // A missing film ends at once, so taking away the small one shows which film was chosen: the
    // software renderer reaches MainMenu within a second, while the other is still at Title with
    // its film running.
    data.Remove("Data/Video/IntroVideo_small.ogv");
    for (const auto& [renderer, then] :
         {std::pair{"llvmpipe (LLVM 19.1.7, 256 bits)", MainMenu}, {"Mesa Intel(R) UHD Graphics 620 (KBL GT2)", Title}})
    {
        RestartToTitle(data.Get());
        g_pNoSoundMenu->SetVisible(false);
        // Made before PrepareScreen(), so that the screen is prepared anew under this renderer
        // name, and kept until the end of the pass.
        const kvtcore::CDevicePerformance machine(renderer);
        g_pMainMenu->PrepareScreen();
        Game->Key(Key::Space);
        Wait(1);
        EXPECT_EQ(then, g_GameState) << renderer << ": a film that is not there is over at once";
    }
}

TEST_F(FirstScreens, TheClickThatSkipsTheIntroPressesNoButton)
{
    g_pNoSoundMenu->SetVisible(false);
    // The cursor stays over B_play from here on, so the press that skips the film below lands
    // right on a button.
    Game->Click(g_pMainMenu, L"B_play");
    Wait(0.2f);
    EXPECT_EQ(CMainMenu::IntroPlays, g_pMainMenu->GetPhase()) << "The first click only starts it";

    CGlobalMouseGetInstance2()->Feed(0, true);
    Wait(0.3f);
    CGlobalMouseGetInstance2()->Feed(0, false);
    Wait(0.2f);
    // The player has no name, so a press that reached B_play would have ended in NewNamePlay
    // instead.
    EXPECT_EQ(MainMenu, g_GameState);
}

TEST_F(FirstScreens, AButtonThatShowsThroughTheEndOfTheIntroCanBePressed)
{
    // A short tap and a press held for half a second; both must count, although they begin while
    // the film still fades.
    for (const float held : {0.02f, 0.5f})
    {
        RestartToTitle();
        g_pNoSoundMenu->SetVisible(false);
        Game->Key(Key::Space);
        Wait(9.8f);
        ASSERT_EQ(CMainMenu::IntroFades, g_pMainMenu->GetPhase());
        const kvtmath::Rect2 board = g_pMainMenu->GetChild(L"B_play")->GetRectRender();
        // The middle of the button. The y of a screen rectangle goes into the third coordinate of
        // the point, and the second stays 0.
        Game->Move({(board.x1 + board.x2) / 2, 0, (board.y1 + board.y2) / 2});
        CGlobalMouseGetInstance2()->Feed(0, true);
        Wait(held);
        CGlobalMouseGetInstance2()->Feed(0, false);
        EXPECT_TRUE(Game->WaitForState(NewNamePlay, 1)) << held;
    }
}

TEST_F(FirstScreens, EachButtonLeadsWhereThePlayerHasToGoNext)
{
    // What the player lacks decides the way: without a name both B_play and B_change ask for one,
    // each in a state of its own, and a name without a difficulty leads B_play to Difficulty.
    const struct
    {
        const wchar_t *Player, *Button;
        int State;
    } ways[] = {{L"", L"B_play", NewNamePlay},
                {L"", L"B_change", NewNameChange},
                {L"Anna", L"B_play", Difficulty},
                {L"Anna", L"B_options", Options}};
    ASSERT_TRUE(Game->GoToMainMenu());
    for (const auto& way : ways)
    {
        TempPlayer.Name = way.Player;
        Game->Click(g_pMainMenu, way.Button);
        EXPECT_EQ(way.State, g_GameState) << std::wstring(way.Button);
        // Asks for the menu directly, and one step carries it out, so that the next click finds
        // the main menu again.
        g_NextGameState = MainMenu;
        Game->Step();
    }
    Game->Key(Key::Escape);
    EXPECT_TRUE(IsShown(g_pExitMenu));
}

TEST_F(FirstScreens, OnlyButtonsThatLeadSomewhereAreShownAndTheirRowStandsInTheMiddle)
{
    EXPECT_EQ(g_pMoreGames != nullptr, IsShown(g_pMainMenu->GetChild(L"B_moregames")));
    EXPECT_FALSE(IsShown(g_pMainMenu->GetChild(L"B_guide"))) << "No link is configured";

    // The window is missing only while PrepareScreen() lays out the row. The pointer is put back
    // at once, since the game goes on using it.
    CMoreGames* const moreGamesOfGame = std::exchange(g_pMoreGames, nullptr);
    g_pMainMenu->PrepareScreen();
    g_pMoreGames = moreGamesOfGame;
    EXPECT_TRUE(IsShown(g_pMainMenu->GetChild(L"B_extras")));
    // The middle of the screen is x = 0, so the row is centred when these two mirror each other:
    // -150 and 150 pass, -150 and 200 do not.
    EXPECT_EQ(g_pMainMenu->GetChild(L"B_extras")->GetPosition3D().x,
              -g_pMainMenu->GetChild(L"B_quit")->GetPosition3D().x);
}

TEST_F(FirstScreens, TheLongestNameStaysOnItsTag)
{
    // 32 times a wide letter. The name is set behind the menu's back, hence the explicit
    // UpdateGreeting().
    TempPlayer.Name = std::wstring(32, L'W');
    g_pMainMenu->UpdateGreeting();
    const kvtmath::Rect2 tag = g_pMainMenu->GetChild(L"B_change")->GetRectRender();
    const kvtmath::Rect2 name = g_pMainMenu->GetChild(L"NameUser")->GetRectRender();
    EXPECT_GT(name.x1, tag.x1);
    EXPECT_LT(name.x2, tag.x2);
}

TEST_F(FirstScreens, LinksOfTheConfigurationOpenNoFolder)
{
    const CAlteredGame data;
    // A lone slash would name a folder rather than a page. The guide's button must stay hidden for
    // it, and the command behind it must refuse it as well.
    data.Replace("DataUnpack/config.xml", R"(<Guide URL="")", R"(<Guide URL="/")");
    data.Replace("DataUnpack/config.xml", R"(<Catalogue URL="")", R"(<Catalogue URL="/")");
    // Taken away so that the address for more games comes from config.xml.
    data.Remove("Data/Localisation/en/MoreGamesURL.xml");
    RestartToTitle(data.Get());
    EXPECT_FALSE(IsShown(g_pMainMenu->GetChild(L"B_guide")));
    for (const wchar_t* command : {L"MainBCGuide", L"MainBCMoreGames"})
    {
        // Cleared in each pass, or the refusal of the first command would satisfy the check for
        // the second.
        Game->Log().Clear();
        CGlobalScriptSystemGetInstance()->Run(command);
        EXPECT_TRUE(Game->Log().Contains(L"Refused to open /")) << command;
    }
}

TEST_F(FirstScreens, DevelopersTakePicturesWithoutBoardsAndOpenTheBonusChapter)
{
    const CAlteredGame data;
    data.Replace("DataUnpack/config.xml", R"(<Cheat Value="0")", R"(<Cheat Value="1")");
    RestartToTitle(data.Get());
    ASSERT_TRUE(Game->GoToMainMenu());
    // Typed here in capitals and below in small letters: the commands are taken either way. The
    // background stays while the boards, the logo among them, go.
    EnterCommand(L"GPOFF");
    EXPECT_THAT(Drawn(), testing::AllOf(Contains(L"S_House"), Not(Contains(L"S_LogoCE"))));
    EnterCommand(L"gpon");
    EXPECT_THAT(Drawn(), Contains(L"S_LogoCE"));

    OpenPlayMenu();
    // Must be off at first, or the key below would prove nothing.
    ASSERT_FALSE(g_pPlayMenu->GetChild(L"BBonus")->GetEnable());
    Game->Key('U');
    EXPECT_TRUE(g_pPlayMenu->GetChild(L"BBonus")->GetEnable());
}

// ---- The play menu

TEST_F(FirstScreens, TheBonusChapterCannotBeChosenBeforeItIsEarnedAndEscOnlyClosesThePlayMenu)
{
    OpenPlayMenu();
    // The button is shown but disabled, so the click must change neither the state nor the chosen
    // slot.
    Game->Click(g_pPlayMenu, L"BBonus");
    EXPECT_EQ(MainMenu, g_GameState);
    EXPECT_EQ(0, TempPlayer.ProgressIndex);
    EXPECT_FALSE(IsShown(g_pPlayMenu->GetChild(L"TextBonus")));
    EXPECT_FALSE(IsShown(g_pPlayMenu->GetChild(L"TextAgain"))) << "The story goes on where she left it";

    // In the main menu Esc opens the exit question. The key that closes the play menu must not
    // reach the menu beneath it too.
    Game->Key(Key::Escape);
    Wait(0.5f);
    EXPECT_FALSE(IsShown(g_pPlayMenu));
    EXPECT_FALSE(IsShown(g_pExitMenu));
}

TEST_F(FirstScreens, AfterItsEndTheMenuComesOutOfTheBlackWithThanksAndTheStoryAsksForItsDifficultyAgain)
{
    const CAlteredGame data; // its first film is the whole story
    // The two replacements put an XML comment round everything from <Level up to </Steps>, so that
    // the story ends with what stands before it.
    data.Replace("Data/Logic/Steps.xml", "<Level ", "<!-- ");
    data.Replace("Data/Logic/Steps.xml", "</Steps>", "--></Steps>");
    RestartToTitle(data.Get());
    ASSERT_TRUE(Game->GoToGameAsNewPlayer(L"Anna"));
    ASSERT_TRUE(Until([] { return g_pLogic->IsStarted(); }));
    Game->Click(g_pRolikInterfaceMenu, L"BSkip");
    ASSERT_TRUE(Until([] { return TempPlayer.MainStoryEnded != 0; }));
    // The ending is on disk as soon as it is reached, before the player has seen or closed the
    // window that announces it.
    EXPECT_EQ(Ending::JustReached, GetSaved(L"Anna").MainStoryEnded);
    EXPECT_THAT(Drawn(), testing::AllOf(Contains(L"S_House"), Contains(L"S_GlobalDark")));
    EXPECT_FALSE(IsShown(g_pWinMenu)) << "Its sound would come a second before it";

    Game->ClickWhenOpen(g_pWinMenu, L"BOk");
    Game->WaitUntilOpen(g_pPlayMenu);
    EXPECT_FALSE(IsShown(g_pWinMenu));
    EXPECT_TRUE(g_pPlayMenu->GetChild(L"BBonus")->GetEnable());
    EXPECT_TRUE(IsShown(g_pPlayMenu->GetChild(L"TextAgain")));
    EXPECT_FALSE(IsShown(g_pPlayMenu->GetChild(L"TextBonusAgain")));
    // The bonus chapter now counts as finished once. The hint is worked out when the menu opens,
    // so the menu is opened again before it is checked.
    TempPlayer.Progress[ProgressSlot::BonusChapter].FinishCount = 1;
    g_pPlayMenu->Open(CPlayMenu::Main);
    Game->WaitUntilOpen(g_pPlayMenu);
    EXPECT_TRUE(IsShown(g_pPlayMenu->GetChild(L"TextBonusAgain")));

    Game->Click(g_pPlayMenu, L"BGame");
    EXPECT_EQ(Difficulty, g_GameState);
    EXPECT_EQ(1, TempPlayer.AskDifficulty) << "She may still leave that window, and is asked again then";
    EXPECT_FALSE(IsShown(g_pPlayMenu)) << "It would stick out behind the difficulties";
}

// Without CGame, which would go on to start what is asked for.
class PlayMenu : public testing::Test
{
protected:
    // Writes the least the menu needs: a form with two buttons at x = -100 and x = 100, the places
    // clicked in the table below, and an effect with a plain white picture. Load() must not return
    // a negative value.
    void SetUp() override
    {
        Engine.Write(L"Data\\Play.xml",
                     "<Form><Element Type='Button' Name='BGame' PosX='-100' Width='50' Height='50'/>"
                     "<Element Type='Button' Name='BBonus' PosX='100' Width='50' Height='50'/></Form>");
        Engine.WritePicture(L"Data\\spark.png", 2, 2, 0xFFFFFFFF);
        Engine.Write(L"DataCE\\Particles\\PlayWindow.xml", "<Effect><Emiter Texture='spark.png'/></Effect>");
        ASSERT_GE(Menu.Load(L"Data\\Play.xml", 9), 0);
    }

    // Nothing else drives the menu here, so Frame updates it during these 0.7 s, which let it come
    // in before it is drawn or clicked.
    void Open(CPlayMenu::EMode mode)
    {
        Menu.Open(mode);
        Engine.Run(0.7f, Frame);
    }

    // The order of these members matters: the engine is built before the menu and destroyed after
    // it.
    CTestEngine Engine{L"PlayMenu"};
    CPlayMenu Menu;
    const CTestEngine::Frame Frame = [this] { Menu.Update(CTestEngine::FrameTime, Engine.Cursor()); };
};

TEST_F(PlayMenu, TheBonusChapterSparklesOnlyTheFirstTime)
{
    // Set once, outside the loop: the second opening must find what the first one noted in
    // TempPlayer, and then draw no batch of triangles.
    TempPlayer = {.MainStoryEnded = 2, .BonusChapterOpen = 1};
    for (const int sparkles : {1, 0})
    {
        Open(CPlayMenu::Main);
        const std::vector<kvtcore::SDraw> draws = GetDraws([this] { Menu.Render(); });
        EXPECT_EQ(sparkles, std::ranges::count(draws, kvtcore::EDraw::Triangles, &kvtcore::SDraw::Kind));
    }
}

TEST_F(PlayMenu, EachChoiceAsksForTheGameOnItsOwnSlot)
{
    // X chooses the button: -100 is BGame, 100 is BBonus. Main goes on from the saved step in slot
    // 0 or 1; Replay starts at a fixed step in slot 3 or 4 and leaves the saved games alone. In
    // the last row the bonus chapter has not ended, so its replay does not start.
    const struct
    {
        CPlayMenu::EMode Mode;
        float X;
        int BonusEnded, Slot; // slot -1: nothing starts
        std::wstring Step;
    } choices[] = {{CPlayMenu::Main, -100, 0, 0, L"saved"},
                   {CPlayMenu::Main, 100, 0, 1, L"saved"},
                   {CPlayMenu::Replay, -100, 0, 3, L"Step_002"},
                   {CPlayMenu::Replay, 100, 2, 4, L"Step_005"},
                   {CPlayMenu::Replay, 100, 0, -1, L"saved"}};
    for (const auto& choice : choices)
    {
        // ProgressIndex begins at 2, a slot that no row expects, so a slot that was never chosen
        // cannot pass for a right one.
        TempPlayer = {.ProgressIndex = 2, .BonusChapterEnded = choice.BonusEnded, .BonusChapterOpen = 1};
        std::ranges::fill(TempPlayer.Progress, SProgressInfo{.StepName = L"saved"});
        g_NextGameState = MainMenu;
        Open(choice.Mode);
        Engine.Click({choice.X, 0, 0}, Frame);

        // The slot counts only if the game was asked for. In the last row g_NextGameState stays
        // MainMenu, which gives -1.
        EXPECT_EQ(choice.Slot, g_NextGameState == InGame ? TempPlayer.ProgressIndex : -1);
        EXPECT_EQ(choice.Step, TempPlayer.GetCurrentProgress().StepName);
        EXPECT_EQ(L"saved", TempPlayer.Progress[2].StepName);
        // Slots 3 and 4 are the replays, and only they carry the name of the extras page.
        EXPECT_EQ(choice.Slot > 2 ? L"BonusPart" : L"", TempPlayer.ExtrasReplay);
    }
}

}
