#include "Benches/GameBench.h"

#include "GameState.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/Menus/SelectDifficultyMenu.h"
#include "Interface/Menus/UserNameMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/BasePlayers.h"
#include "Players/Difficulty.h"
#include "Regions/BaseRegion.h"
#include "Support/BuiltGame.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Render/Picture.h"
#include "Tavo/Render/RenderSystem.h"

#include <cmath>
#include <cstdlib>
#include <utility>

#include <epoxy/gl.h>
#include <gtest/gtest.h>

namespace {

// Before the program looks for its folders and its display.
std::filesystem::path Prepare(const std::filesystem::path& home, const CGameBench::SOptions& options)
{
    setenv("XDG_DATA_HOME", home.string().c_str(), 1);
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("ALSOFT_DRIVERS", "wave", 1); // has no file to write to, so no device: a real one would keep the real time
    kvt::SeedRandom(1);
    kvtcore::CPicture::ReadsFiles = options.ReadsPictures;
    return options.Data.empty() ? BuiltGameFolder() : options.Data;
}

// The game draws as ever, but the driver drops each call at once, since none of the samples that it is asked about has
// passed. Without a graphics card painting is nine tenths of a frame, and the way to it half of the rest.
class CNothingPainted
{
public:
    CNothingPainted()
    {
        glGenQueries(1, &Samples);
        glBeginQuery(GL_SAMPLES_PASSED, Samples);
        glEndQuery(GL_SAMPLES_PASSED);
        glBeginConditionalRender(Samples, GL_QUERY_WAIT);
    }
    ~CNothingPainted()
    {
        glEndConditionalRender();
        glDeleteQueries(1, &Samples);
    }
    CNothingPainted(const CNothingPainted&) = delete;
    CNothingPainted& operator=(const CNothingPainted&) = delete;

private:
    GLuint Samples = 0;
};

bool RunFrameUnpainted(CGameApp& app, float dt)
{
    const CNothingPainted unpainted;
    return app.RunFrame(dt);
}

}

CGameBench::CGameBench(const std::filesystem::path& home) : CGameBench(home, SOptions{}) {}

CGameBench::CGameBench(const std::filesystem::path& home, const SOptions& options)
    : App(Prepare(home, options)), Paints(options.Paints)
{
    Running = App.Init() && App.ChangeDisplay({.FullScreen = true, .Width = options.Width, .Height = options.Height});
    if (Running)
    {
        CNothingPainted(); // a copy of the process cannot ask the driver for functions that are new to it
        options.BeforeStart();
        Running = App.Start();
    }
    EXPECT_TRUE(Running) << "The game does not start";
}

CGameBench::~CGameBench()
{
    App.Release();
    PrintProblems(Entries);
}

void CGameBench::Step()
{
    Step(std::uniform_real_distribution(0.85f * FrameTime, 1.15f * FrameTime)(Chance));
}

void CGameBench::Step(float dt)
{
    if (Running)
    {
        Running = Paints ? App.RunFrame(dt) : RunFrameUnpainted(App, dt);
        if (BaseP && !Paints)
        {
            BaseP->FinishWriting(); // the disk keeps up with time that is stepped by hand
        }
        Frames++;
        Time += dt;
        AfterFrame();
    }
}

void CGameBench::Run(float seconds)
{
    for (int frame = int(std::ceil(seconds / FrameTime)); frame > 0; --frame)
    {
        Step();
    }
}

bool CGameBench::WaitFor(const std::function<bool()>& condition, float seconds)
{
    for (float time = 0; !condition(); time += FrameTime)
    {
        if (!Running || time > seconds)
        {
            return false;
        }
        Step();
    }
    return true;
}

bool CGameBench::WaitForState(int state, float seconds)
{
    const bool reached = WaitFor([state] { return g_GameState == state && g_NextGameState == state; }, seconds);
    EXPECT_TRUE(reached) << "The screen state is " << g_GameState << ", not " << state;
    return reached;
}

void CGameBench::Move(const kvtmath::Vec3& point)
{
    CGlobalMouseGetInstance2()->FeedMove(point.x, point.z, true);
    Step();
}

void CGameBench::Click(const kvtmath::Vec3& point)
{
    Move(point);
    for (const bool down : {true, false})
    {
        CGlobalMouseGetInstance2()->Feed(0, down);
        Step();
    }
}

void CGameBench::Click(const kvtgame::CGUIForm* window, const wchar_t* widget)
{
    const kvtgame::CGUIBaseObject* found = window ? window->GetChild(widget) : nullptr;
    if (!found || !found->GetVisible())
    {
        ADD_FAILURE() << "No such widget is on show: " << kvt::ToUtf8(widget);
        return;
    }
    const kvtmath::Rect2 rect = found->GetRectRender();
    Click(kvtmath::Vec3{(rect.x1 + rect.x2) / 2, 0, (rect.y1 + rect.y2) / 2});
}

void CGameBench::Key(int code)
{
    for (const bool down : {true, false})
    {
        CGlobalKeyboardGetInstance2()->Feed(code, down);
        Step();
    }
}

void CGameBench::Type(const std::wstring& text)
{
    CGlobalKeyboardGetInstance2()->FeedText(text);
    Step();
}

bool CGameBench::GoToMainMenu()
{
    if (IsShown(g_pNoSoundMenu))
    {
        ClickWhenOpen(g_pNoSoundMenu, L"BOk");
        WaitFor([] { return !IsShown(g_pNoSoundMenu); });
    }
    const double last = Time + 20; // seconds; a damaged title never ends
    while (Running && Time < last && g_GameState == GameState::Title && g_pMainMenu->GetPhase() < CMainMenu::Returning)
    {
        Click(kvtmath::Vec3{}); // one starts the intro, the next skips it
    }
    return WaitForState(GameState::MainMenu);
}

bool CGameBench::GoToGameAsNewPlayer(const std::wstring& name)
{
    if (!GoToMainMenu())
    {
        return false;
    }
    Click(g_pMainMenu, L"B_play");
    if (!WaitForState(GameState::NewNamePlay, 1))
    {
        return false;
    }
    WaitUntilOpen(g_pUserNameMenu);
    Type(name);
    Key(Key::Enter);
    return TakeOfferedDifficulty();
}

bool CGameBench::TakeOfferedDifficulty()
{
    if (!WaitForState(GameState::Difficulty, 2))
    {
        return false;
    }
    ClickWhenOpen(g_pSelectDifficultyMenu, L"BApply");
    return WaitForState(GameState::InGame, 2);
}

bool CGameBench::GoToGameAsKnownPlayer()
{
    if (!GoToMainMenu())
    {
        return false;
    }
    // Back from a replay, the album comes with the menu's first frame.
    if (IsShown(g_pExtrasMenuExt) || !TempPlayer.ExtrasReplay.empty())
    {
        ClickWhenOpen(g_pExtrasMenuExt, L"ExtrMExt_BtMenu");
        WaitFor([] { return !IsShown(g_pExtrasMenuExt); });
    }
    const bool hasDifficulty = TempPlayer.DifficultyMode != DifficultyMode::Unset; // else killed before the choice
    Click(g_pMainMenu, L"B_play");
    if (!hasDifficulty)
    {
        return TakeOfferedDifficulty();
    }
    ClickWhenOpen(g_pPlayMenu, L"BGame");
    return WaitForState(GameState::InGame, 2);
}

bool CGameBench::GoToGame()
{
    return TempPlayer.Name.empty() ? GoToGameAsNewPlayer() : GoToGameAsKnownPlayer();
}

void CGameBench::WaitUntilOpen(const CMenuWindow* window)
{
    EXPECT_TRUE(WaitFor([window] { return IsShown(window) && !window->IsMoving(); }, 2)) << "The window does not open";
}

void CGameBench::ClickWhenOpen(const CMenuWindow* window, const wchar_t* widget)
{
    WaitUntilOpen(window);
    Click(window, widget);
}

STestPicture CGameBench::Picture()
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    STestPicture picture;
    App.GetWindow()->GetPixelSize(picture.Width, picture.Height);
    picture.Scale = render->GetPixelScale();
    const bool readsFiles = std::exchange(kvtcore::CPicture::ReadsFiles, true);
    render->BeginFrame();
    App.Render();
    picture.Pixels = render->ReadScreen();
    render->EndFrame();
    kvtcore::CPicture::ReadsFiles = readsFiles;
    return picture;
}

std::vector<std::wstring> CGameBench::Drawn()
{
    return GetDrawn([this] { Step(); });
}

CBaseBack* GetView()
{
    const CBaseEpisod* episode = g_pLogic->GetEpisod();
    CBaseLevel* level = episode ? episode->GetLevel() : nullptr;
    if (!level)
    {
        return nullptr;
    }
    CBaseBack* closeUp = episode->HasGlobalRegion() ? episode->GetGlobalRegion() : level->GetCurrentRegion();
    return closeUp ? closeUp : level;
}

void CopySavedGames(const std::filesystem::path& home, const std::filesystem::path& to)
{
    using enum std::filesystem::copy_options;
    std::filesystem::create_directories(to);
    std::filesystem::copy(home, to, recursive | overwrite_existing);
}
