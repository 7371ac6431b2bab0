#include "GameBench.h"

#include "GameState.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Render/RenderSystem.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>

#include <gtest/gtest.h>

namespace {

// Before the program looks for its folders and its display.
std::filesystem::path Prepare(const std::filesystem::path& home, const std::filesystem::path& data)
{
    setenv("XDG_DATA_HOME", home.c_str(), 1);
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    kvt::SeedRandom(1);
    return data.empty() ? std::filesystem::path(GAME_FOLDER) : data;
}

}

CGameBench::CGameBench(const std::filesystem::path& home) : CGameBench(home, SOptions{}) {}

CGameBench::CGameBench(const std::filesystem::path& home, const SOptions& options) : App(Prepare(home, options.Data))
{
    Running = App.Init() && App.ChangeDisplay({.FullScreen = true, .Width = options.Width, .Height = options.Height}) &&
              App.Start();
    EXPECT_TRUE(Running) << "The game does not start";
}

CGameBench::~CGameBench()
{
    App.Release();
    for (const kvtcore::CLogCapture::SEntry& entry : Entries.GetEntries())
    {
        if (entry.Kind != kvtcore::ELogKind::Info)
        {
            std::fprintf(stderr, "logged: %s (%d)\n", kvt::ToUtf8(entry.Text).c_str(), entry.Count);
        }
    }
}

void CGameBench::Step(float dt)
{
    Running = Running && App.RunFrame(dt);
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

STestPicture CGameBench::Picture()
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    STestPicture picture;
    App.GetWindow()->GetPixelSize(picture.Width, picture.Height);
    picture.Scale = render->GetPixelScale();
    render->BeginFrame();
    App.Render();
    picture.Pixels = render->ReadScreen();
    render->EndFrame();
    return picture;
}
