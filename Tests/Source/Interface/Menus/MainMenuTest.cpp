#include "Interface/Menus/MainMenu.h"

#include "Difficulty.h"
#include "GameBench.h"
#include "GameState.h"
#include "InfoPlayer.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/CreditsMenu.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Interface/Windows/MoreGames.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Key.h"
#include "Tavo/Render/RenderSystem.h"

#include <gmock/gmock.h>

using namespace GameState;
using testing::Contains;
using testing::Not;

namespace {

constexpr float LongFrame = 0.05f;

// The built game in a small window, which is quick to draw.
class FirstScreens : public testing::Test
{
protected:
    FirstScreens() { Restart(); }

    void Restart()
    {
        Game.reset();
        Game.emplace(Home.Get(), CGameBench::SOptions{.Width = 512, .Height = 384});
    }

    void RunLong(float seconds)
    {
        for (; seconds > 0; seconds -= LongFrame)
        {
            Game->Step(LongFrame);
        }
    }

    void OpenPlayMenu()
    {
        ASSERT_TRUE(Game->GoToMainMenu());
        TempPlayer.Name = L"Anna";
        TempPlayer.DifficultyMode = DifficultyMode::Casual;
        Game->Click(g_pMainMenu, L"B_play");
        Game->WaitUntilOpen(g_pPlayMenu);
    }

    std::vector<std::wstring> Drawn() // models and texts of the next frame
    {
        std::vector<kvtcore::SDraw> draws;
        CGlobalRenderSystemGetInstance2()->Record(&draws);
        Game->Step();
        CGlobalRenderSystemGetInstance2()->Record(nullptr);
        std::vector<std::wstring> names;
        std::ranges::transform(draws, std::back_inserter(names), &kvtcore::SDraw::Model);
        return names;
    }

    CTestFolder Home{"FirstScreens"};
    std::optional<CGameBench> Game;
};

TEST_F(FirstScreens, ANewPlayerClicksHerWayIntoTheGameAndComesBackTheNextDay)
{
    ASSERT_TRUE(Game->GoToGameAsNewPlayer(L"Anna"));
    EXPECT_TRUE(Game->WaitFor([] { return g_pLogic->IsStarted(); }));

    Restart();
    ASSERT_TRUE(Game->GoToMainMenu());
    EXPECT_THAT(Drawn(), testing::AllOf(Contains(L"Anna"), Not(Contains(L"Your name here"))));
    ASSERT_TRUE(Game->GoToGameAsKnownPlayer());
    EXPECT_EQ(0, TempPlayer.ProgressIndex);
    EXPECT_TRUE(Game->WaitFor([] { return !IsShown(g_pPlayMenu); })) << "The story takes the screen";
    EXPECT_THAT(Drawn(), Not(Contains(L"S_House")));
}

TEST_F(FirstScreens, TheTitleWaitsAndTheIntroLeadsToTheMenuByItself)
{
    g_pNoSoundMenu->SetVisible(false); // with a sound card or without
    g_pMainMenu->UpdateBackground(60, nullptr);
    EXPECT_THAT(Drawn(), testing::AllOf(Contains(L"Click to begin"), Not(Contains(L"S_House"))));

    Game->Key(Key::Space);
    RunLong(9.2f);
    EXPECT_THAT(Drawn(), testing::AllOf(Not(Contains(L"Click to begin")), Not(Contains(L"S_House"))));
    RunLong(0.5f);
    EXPECT_THAT(Drawn(), Contains(L"S_House")) << "The menu shows through the end of the film";
    EXPECT_EQ(Title, g_GameState);
    EXPECT_TRUE(Game->WaitForState(MainMenu, 1));

    for (const auto& entry : Game->Log().GetEntries())
    {
        EXPECT_TRUE(entry.Kind == kvtcore::ELogKind::Info || entry.Text.find(L"sound") != std::wstring::npos)
            << entry.Text;
    }
}

TEST_F(FirstScreens, TheClickThatSkipsTheIntroPressesNoButton)
{
    g_pNoSoundMenu->SetVisible(false);
    Game->Click(g_pMainMenu, L"B_play");
    RunLong(0.2f);
    EXPECT_EQ(CMainMenu::IntroPlays, g_pMainMenu->GetPhase()) << "The first click only starts it";

    CGlobalMouseGetInstance2()->Feed(0, true);
    RunLong(0.3f);
    CGlobalMouseGetInstance2()->Feed(0, false);
    RunLong(0.2f);
    EXPECT_EQ(MainMenu, g_GameState);
}

TEST_F(FirstScreens, EachButtonLeadsWhereThePlayerHasToGoNext)
{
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
        g_NextGameState = MainMenu;
        Game->Step();
    }
    Game->Key(Key::Escape);
    EXPECT_TRUE(IsShown(g_pExitMenu));
}

TEST_F(FirstScreens, OnlyButtonsThatLeadSomewhereAreShownAndTheirRowStandsInTheMiddle)
{
    EXPECT_EQ(g_pCreditsMenu != nullptr, IsShown(g_pMainMenu->GetChild(L"B_credits")));
    EXPECT_EQ(g_pMoreGames != nullptr, IsShown(g_pMainMenu->GetChild(L"B_moregames")));
    EXPECT_FALSE(IsShown(g_pMainMenu->GetChild(L"B_guide"))) << "No link is configured";

    CExtrasMenuExt extras;
    CExtrasMenuExt* const extrasOfGame = std::exchange(g_pExtrasMenuExt, &extras);
    CMoreGames* const moreGamesOfGame = std::exchange(g_pMoreGames, nullptr);
    g_pMainMenu->PrepareScreen();
    g_pExtrasMenuExt = extrasOfGame;
    g_pMoreGames = moreGamesOfGame;
    EXPECT_TRUE(IsShown(g_pMainMenu->GetChild(L"B_extras")));
    EXPECT_EQ(g_pMainMenu->GetChild(L"B_extras")->GetPosition3D().x,
              -g_pMainMenu->GetChild(L"B_quit")->GetPosition3D().x);
}

TEST_F(FirstScreens, TheLongestNameStaysOnItsTag)
{
    TempPlayer.Name = std::wstring(32, L'W');
    g_pMainMenu->UpdateGreeting();
    const kvtmath::Rect2 tag = g_pMainMenu->GetChild(L"B_change")->GetRectRender();
    const kvtmath::Rect2 name = g_pMainMenu->GetChild(L"NameUser")->GetRectRender();
    EXPECT_GT(name.x1, tag.x1);
    EXPECT_LT(name.x2, tag.x2);
}

// ---- The play menu

TEST_F(FirstScreens, TheBonusChapterCannotBeChosenBeforeItIsEarnedAndEscOnlyClosesThePlayMenu)
{
    OpenPlayMenu();
    Game->Click(g_pPlayMenu, L"BBonus");
    EXPECT_EQ(MainMenu, g_GameState);
    EXPECT_EQ(0, TempPlayer.ProgressIndex);
    EXPECT_FALSE(IsShown(g_pPlayMenu->GetChild(L"TextBonus")));

    Game->Key(Key::Escape);
    RunLong(0.5f);
    EXPECT_FALSE(IsShown(g_pPlayMenu));
    EXPECT_FALSE(IsShown(g_pExitMenu));
}

TEST_F(FirstScreens, AfterItsEndThePlayMenuFollowsTheThanksAndTheStoryAsksForItsDifficultyAgain)
{
    ASSERT_TRUE(Game->GoToMainMenu());
    TempPlayer.Name = L"Anna";
    TempPlayer.MainStoryEnded = TempPlayer.BonusChapterOpen = TempPlayer.AskDifficulty = 1;
    for (int twice = 0; twice < 2; ++twice) // as on the way out of the game: under the fade, and after it
    {
        g_pMainMenu->SetPhase(CMainMenu::Returning);
        g_pMainMenu->Show();
    }
    Game->ClickWhenOpen(g_pWinMenu, L"BOk");
    Game->WaitUntilOpen(g_pPlayMenu);
    EXPECT_FALSE(IsShown(g_pWinMenu));
    const bool hasBonus = g_pLogic->GetSteps().back().GamePart != SLogicStep::MainStory;
    EXPECT_EQ(hasBonus, g_pPlayMenu->GetChild(L"BBonus")->GetEnable()) << "A chapter that is not there is not offered";

    Game->Click(g_pPlayMenu, L"BGame");
    EXPECT_EQ(Difficulty, g_GameState);
    EXPECT_EQ(0, TempPlayer.AskDifficulty);
}

// Without CGame, which would go on to start what is asked for.
class PlayMenu : public testing::Test
{
protected:
    void SetUp() override
    {
        Engine.Write(L"Data\\Play.xml",
                     "<Form><Element Type='Button' Name='BGame' PosX='-100' Width='50' Height='50'/>"
                     "<Element Type='Button' Name='BBonus' PosX='100' Width='50' Height='50'/></Form>");
        Engine.WritePicture(L"Data\\spark.png", 2, 2, 0xFFFFFFFF);
        Engine.Write(L"DataCE\\Particles\\PlayWindow.xml", "<Effect><Emiter Texture='spark.png'/></Effect>");
        ASSERT_GE(Menu.Load(L"Data\\Play.xml", 9), 0);
    }

    void Open(CPlayMenu::EMode mode)
    {
        Menu.Open(mode);
        Engine.Run(0.7f, Frame);
    }

    CTestEngine Engine{L"PlayMenu"};
    CPlayMenu Menu;
    const CTestEngine::Frame Frame = [this] { Menu.Update(CTestEngine::FrameTime, Engine.Cursor()); };
};

TEST_F(PlayMenu, TheBonusChapterSparklesOnlyTheFirstTime)
{
    TempPlayer = {.MainStoryEnded = 2, .BonusChapterOpen = 1};
    for (const int sparkles : {1, 0})
    {
        Open(CPlayMenu::Main);
        std::vector<kvtcore::SDraw> draws;
        CGlobalRenderSystemGetInstance2()->Record(&draws);
        Menu.Render();
        CGlobalRenderSystemGetInstance2()->Record(nullptr);
        EXPECT_EQ(sparkles, std::ranges::count(draws, kvtcore::EDraw::Triangles, &kvtcore::SDraw::Kind));
    }
}

TEST_F(PlayMenu, EachChoiceAsksForTheGameOnItsOwnSlot)
{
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
        TempPlayer = {.ProgressIndex = 2, .BonusChapterEnded = choice.BonusEnded, .BonusChapterOpen = 1};
        std::ranges::fill(TempPlayer.Progress, SProgressInfo{.StepName = L"saved"});
        g_NextGameState = MainMenu;
        Open(choice.Mode);
        Engine.Click({choice.X, 0, 0}, Frame);

        EXPECT_EQ(choice.Slot, g_NextGameState == InGame ? TempPlayer.ProgressIndex : -1);
        EXPECT_EQ(choice.Step, TempPlayer.GetCurrentProgress().StepName);
        EXPECT_EQ(L"saved", TempPlayer.Progress[2].StepName);
        EXPECT_EQ(choice.Slot > 2 ? L"BonusPart" : L"", TempPlayer.ExtrasReplay);
    }
}

}
