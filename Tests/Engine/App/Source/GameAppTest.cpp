/*
 * Runs the real application class with a fake game on a fake desktop, and checks its start,
 * frames, display changes, languages and end. The C functions below take the place of the
 * library's own when the test is linked, and answer from g_Desktop. CFakeGame notes in SReport
 * what is asked of it, and in each Update copies Report.Desktop to g_Desktop, so a test can change
 * the desktop under a running game. The report belongs to the fixture and outlives the
 * application, so it can still be read when the game is gone.
 */
#include "App/Source/BaseAppSettings.h"
#include "App/Source/BaseLoadProgress.h"
#include "App/Source/DevConsole.h"
#include "App/Source/SettingsFile.h"
#include "App/Source/WinPC/GameAppWinPC.h"
#include "Support/TestFolder.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/FolderLock.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Input/InputKeyboardWinPC.h"

#include <csignal>

#include <gtest/gtest.h>

#include <SDL.h>

// ---- A desktop with two displays, and its driver: these stand in for what SDL and epoxy say of it.

namespace {

struct SDesktop
{
    int Display = 0; // that the window is on
    bool Minimised = false;
    // Ten times the major version plus the minor, as epoxy counts: 33 is 3.3.
    int OpenGL = 33;
} g_Desktop;

}

extern "C" int SDL_GetWindowDisplayIndex(SDL_Window*)
{
    return g_Desktop.Display;
}

// Display 0 is the small one, and any other number gives the large one. The 0 returned means
// success in SDL.
extern "C" int SDL_GetDesktopDisplayMode(int display, SDL_DisplayMode* mode)
{
    *mode = {.w = display == 0 ? 1024 : 2560, .h = display == 0 ? 768 : 1440};
    return 0;
}

extern "C" Uint32 SDL_GetWindowFlags(SDL_Window*)
{
    return g_Desktop.Minimised ? SDL_WINDOW_MINIMIZED : SDL_WINDOW_SHOWN;
}

// A minimised window has nothing to draw on, so both sizes are 0. Otherwise a pixel is as large as
// a unit of the window.
extern "C" void SDL_GL_GetDrawableSize(SDL_Window* window, int* width, int* height)
{
    // The cast to void gives both branches one type, as SDL_GetWindowSize returns nothing.
    g_Desktop.Minimised ? void(*width = *height = 0) : SDL_GetWindowSize(window, width, height);
}

extern "C" int epoxy_gl_version()
{
    return g_Desktop.OpenGL;
}

namespace {

// What the application has asked of its game.
struct SReport
{
    std::vector<std::wstring> Commands; // of each frame
    int Layouts = 0, TextLoads = 0, Frames = 0;
    bool Released = false;
    int LargestWidth = 0; // of the sizes on offer
    SDesktop Desktop;     // from the first frame on
};

class CFakeGame : public CBaseGame
{
public:
    explicit CFakeGame(SReport& report) : Report(report) {}
    // This is reached through the base pointer that MakeGame hands out, as the base has a virtual
    // destructor.
    ~CFakeGame() override { Report.Released = true; }

    void Init() override {}
    // The result of StepLoading is handed on, so that being asked to quit while loading makes the
    // start fail.
    bool Start() override { return StepLoading(); }
    int Update(float, kvtgame::CMouseCursor* cursor) override
    {
        EXPECT_TRUE(cursor);
        Report.Commands.push_back(g_CheatCommand);
        // This takes the last mode for the widest, and needs a list that is not empty.
        Report.LargestWidth = BaseAppSettings.VideoModes.back().Width;
        // The new desktop comes into force only now, so the application can first notice it after
        // this Update.
        g_Desktop = Report.Desktop;
        // Not zero means go on: frames 1 to 4 return 1, and the fifth returns 0 and ends the run.
        return ++Report.Frames < 5;
    }
    void Render() override {}
    void ReInit() override {}
    void ReInitChangeFov() override { ++Report.Layouts; }
    void ReLoadTexts() override { ++Report.TextLoads; }
    void Pause() override {}
    void UnPause() override {}
    bool IsSystemCursor() const override { return false; }

private:
    SReport& Report;
};

class CFakeApp : public CGameAppWinPC
{
public:
    CFakeApp(const CTestFolder& folder, SReport& report) : CGameAppWinPC(folder.Get()), Report(report) {}

protected:
    std::unique_ptr<CBaseGame> MakeGame() override { return std::make_unique<CFakeGame>(Report); }

private:
    SReport& Report;
};

struct GameAppTest : testing::Test
{
    GameAppTest()
    {
        // The desktop is global and the frames overwrite it, so each test must start from the
        // defaults.
        g_Desktop = {};
        // The saves go to the test's own folder, not to the home of whoever runs the tests.
        setenv("XDG_DATA_HOME", (Folder.Get() / "Home").c_str(), 1);
        Folder.Write("DataUnpack/config.xml",
                     "<Config><SaveDir Value='Test'/><Title Value='First'/><Window Width='1366' Height='768'/>"
                     "<Languages><Language Code='en'/><Language Code='ru'/></Languages></Config>");
    }

    CTestFolder Folder;
    // It is initialised from Folder and so must be declared after it. The configuration says Test;
    // the application adds _CE.
    const std::filesystem::path Saves = Folder.Get() / "Home/Quillmoss Games/Test_CE";
    SReport Report;
    kvtcore::CLogCapture Log;
};

TEST_F(GameAppTest, RunsFramesUntilTheGameIsOver)
{
    // The application is a temporary and is destroyed at the end of this statement, so the game
    // must be gone when Released is read.
    EXPECT_EQ(CFakeApp(Folder, Report).Run(), 0);
    EXPECT_EQ(Report.Frames, 5);
    EXPECT_TRUE(Report.Released);
    EXPECT_TRUE(std::filesystem::exists(Saves));
}

TEST_F(GameAppTest, EndsCleanlyWhenItIsAskedToWhileItLoads)
{
    CFakeApp app(Folder, Report);
    ASSERT_TRUE(app.Init());
    SDL_Event quit{.type = SDL_QUIT}; // a closed window and SIGTERM come as this
    // The queue takes a copy of the event. It is pushed after Init and before Start, so that
    // loading is the first to meet it.
    SDL_PushEvent(&quit);
    // Only what is logged from here on counts, not what Init had to say.
    Log.Clear();
    EXPECT_FALSE(app.Start());
    app.Release();
    EXPECT_TRUE(Report.Released);
    EXPECT_EQ(Log.CountProblems(), 0);
}

// Not if it was started to go on without it, as these tests may be.
TEST_F(GameAppTest, EndsInOrderWithItsTerminal)
{
    for (const bool goesOn : {false, true})
    {
        SCOPED_TRACE(goesOn ? "started by nohup" : "started in a terminal");
        // This must come before Init, which has to find SIGHUP as nohup or a terminal would leave
        // it.
        const auto before = std::signal(SIGHUP, goesOn ? SIG_IGN : SIG_DFL);
        CFakeApp app(Folder, Report);
        ASSERT_TRUE(app.Init());
        raise(SIGHUP);
        // If it is to end, one of the two calls must return false; if it is to go on, both must
        // return true.
        EXPECT_EQ(app.PumpEvents() && app.PumpEvents(), goesOn) << "The second frame must know it";
        app.Release();
        // The handling of signals belongs to the whole process, so what was there before is put
        // back for the later tests.
        std::signal(SIGHUP, before);
    }
}

TEST_F(GameAppTest, WithoutAConfigurationItEndsWithAnError)
{
    Folder.Write("DataUnpack/config.xml", "<Config><Title Value='No place to save'/></Config>");
    EXPECT_EQ(CFakeApp(Folder, Report).Run(), 1);
    EXPECT_EQ(Report.Frames, 0);
}

TEST_F(GameAppTest, StartedTwiceTheSecondSaysSoAndTouchesNothing)
{
    // It holds the folder as a running game would, until the test ends.
    kvtfile::CFolderLock first(Saves);
    ASSERT_TRUE(first.Take());
    Folder.Write(Saves / "log.html", "of the first");
    // EXPECT_EXIT runs this in a child process and looks for the text in its error output. _Exit
    // turns the result of Run into the exit code and leaves out the usual cleaning up at exit.
    EXPECT_EXIT(std::_Exit(CFakeApp(Folder, Report).Run()), testing::ExitedWithCode(1), "It is running already");
    EXPECT_EQ(Folder.Read(Saves / "log.html"), "of the first");
}

TEST_F(GameAppTest, LaterConfigurationsReplaceSingleElements)
{
    // The elements are in small letters here and still replace those of config.xml. Only the title
    // is given, so the folder for the saves must stay as it was.
    Folder.Write("DataUnpackCE/configce.xml", "<config><title value='Second'/></config>");
    CFakeApp app(Folder, Report);
    ASSERT_TRUE(app.Init());
    EXPECT_EQ(GetAppConfig()->GetTitle(), L"Second");
    EXPECT_EQ(GetAppConfig()->GetSaveDir(), L"Test_CE");
    EXPECT_FALSE(GetAppConfig()->IsCheatOn());
}

TEST_F(GameAppTest, KnowsTheVisibleAreaBeyondTheDesign)
{
    Folder.Write(Saves / "gameini.xml", "<Config><Video><FullScreen Value='0'/></Video></Config>");
    CFakeApp app(Folder, Report);
    ASSERT_TRUE(app.Init());
    EXPECT_FLOAT_EQ(BaseAppSettings.ScreenWidth, 1366);
    // The window is 1366 wide and the design 1024, so (1366 - 1024) / 2 = 171 is left over on each
    // side.
    EXPECT_FLOAT_EQ(BaseAppSettings.InterfaceOffsetX, 171);
    EXPECT_FLOAT_EQ(BaseAppSettings.InterfaceOffsetY, 0);

    ASSERT_TRUE(app.ChangeDisplay({.FullScreen = true, .Width = 1024, .Height = 768}));
    EXPECT_FLOAT_EQ(BaseAppSettings.InterfaceOffsetX, 0);
    EXPECT_EQ(Report.Layouts, 1);
}

TEST_F(GameAppTest, OffersTheSizesOfTheDisplayToWhichTheWindowWasMoved)
{
    Report.Desktop.Display = 1;
    EXPECT_EQ(CFakeApp(Folder, Report).Run(), 0);
    EXPECT_EQ(Report.LargestWidth, 2560);
}

TEST_F(GameAppTest, KeepsItsLayoutWhileItIsMinimised)
{
    Report.Desktop.Minimised = true;
    // The drawable size is 0 by 0 from the first frame on, and must not be taken for a new size to
    // lay out for.
    EXPECT_EQ(CFakeApp(Folder, Report).Run(), 0);
    EXPECT_EQ(Report.Layouts, 0);
}

TEST_F(GameAppTest, WhereOpenGLIsTooOldItSaysSo)
{
    // It is set here and not in Report.Desktop, which would come into force only with a frame, and
    // none is reached.
    g_Desktop.OpenGL = 11;
    EXPECT_EXIT(std::_Exit(CFakeApp(Folder, Report).Run()), testing::ExitedWithCode(1), "driver with OpenGL 3.3");
}

TEST_F(GameAppTest, ChangesToOfferedLanguagesOnlyAndRemembersThem)
{
    Folder.Write("Data/Localisation/ru/t.xml", "<Texts><Section Name='k'><Text Key='t'>Да</Text></Section></Texts>");
    {
        // The block ends the first application before the next one starts, as the folder for the
        // saves admits one at a time.
        CFakeApp app(Folder, Report);
        ASSERT_TRUE(app.Init());
        // Neither of these two loads texts: de is not on the list, and en is in use already.
        ChangeLanguage(L"de");
        ChangeLanguage(L"en");
        EXPECT_EQ(Report.TextLoads, 0);
        ChangeLanguage(L"ru");
        EXPECT_EQ(Report.TextLoads, 1);
        EXPECT_EQ(CGlobalTextManagerGetInstance()->GetText(L"k", L"t"), L"Да");
    }
    CFakeApp next(Folder, Report);
    ASSERT_TRUE(next.Init());
    EXPECT_EQ(g_CurrentLanguage, L"ru");
}

TEST_F(GameAppTest, ACommandOfTheConsoleHoldsForOneFrame)
{
    Folder.Write("DataUnpack/config_pc.xml", "<Config><Cheat Value='1'/></Config>");
    Folder.Write("Data/Xml/fps.xml", "<Form><Window><Element Type='EditBox' Name='Console' Width='100' Height='20'/>"
                                     "</Window></Form>");
    CFakeApp app(Folder, Report);
    ASSERT_TRUE(app.Init());
    kvtcore::CInputKeyboardWinPC* keyboard = CGlobalKeyboardGetInstance2();
    keyboard->Feed(Key::F1, true);
    keyboard->Feed('C', true);
    app.RunFrame(0.016f);
    // Letters come as text and the key itself as a stroke, as from a real keyboard. The text is
    // for the console, and the stroke is what must not reach the game.
    keyboard->FeedText(L"map");
    keyboard->Feed('M', true);
    app.RunFrame(0.016f);
    EXPECT_FALSE(KeyPressed('M')) << "What is typed there fires no key of the game";
    keyboard->Feed(Key::Enter, true);
    app.RunFrame(0.016f);
    app.RunFrame(0.016f);
    // Two frames pass before Enter, the third carries the command, and in the fourth it is gone
    // again.
    EXPECT_EQ(Report.Commands, (std::vector<std::wstring>{L"", L"", L"map", L""}));
}

}
