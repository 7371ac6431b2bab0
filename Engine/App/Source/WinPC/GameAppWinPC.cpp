#include "App/Source/WinPC/GameAppWinPC.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/SettingsFile.h"
#include "App/Source/WinPC/Desktop.h"
#include "App/Source/WinPC/StartProblem.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include <SDL.h>

using namespace std::chrono;

namespace {

constexpr float MaxFrameTime = 0.05f; // seconds; slower machines play slower, so that nothing jumps
constexpr auto IdleSleep = milliseconds(10);

using Clock = steady_clock;

kvtcore::SVideoMode ReadVideoSettings()
{
    const SettingsFile settings;
    return {.FullScreen = settings.GetInt(L"Video", L"FullScreen", 1) != 0,
            .Width = std::max(settings.GetInt(L"Video", L"Width", 0), 0),
            .Height = std::max(settings.GetInt(L"Video", L"Height", 0), 0),
            .RefreshRate = std::max(settings.GetInt(L"Video", L"RefreshRate", 0), 0)};
}

// A window always has the size of the configuration.
kvtcore::SVideoMode ToDisplay(kvtcore::SVideoMode mode)
{
    mode.FullScreen = mode.FullScreen || BaseAppSettings.WindowedWidth == 0;
    if (!mode.FullScreen)
    {
        mode.Width = BaseAppSettings.WindowedWidth;
        mode.Height = BaseAppSettings.WindowedHeight;
    }
    return mode;
}

// One for each size, with its highest refresh rate; the smallest first.
std::vector<kvtcore::SVideoMode> GetBestModes(const kvtcore::CWindow& window)
{
    std::vector<kvtcore::SVideoMode> best;
    for (const kvtcore::SVideoMode& mode : window.GetModes())
    {
        kvtcore::SVideoMode* same = kvt::FindIf(best, [&mode](const kvtcore::SVideoMode& other) {
            return other.Width == mode.Width && other.Height == mode.Height;
        });
        if (same)
        {
            same->RefreshRate = std::max(same->RefreshRate, mode.RefreshRate);
        }
        else if (mode.Width > 0) // drivers without a display name a mode without a size
        {
            best.push_back(mode);
        }
    }
    if (best.empty())
    {
        best.push_back(window.GetDesktopMode());
    }
    std::ranges::sort(best, {}, [](const kvtcore::SVideoMode& mode) { return std::pair(mode.Width, mode.Height); });
    return best;
}

}

CGameAppWinPC::~CGameAppWinPC()
{
    Release();
}

int CGameAppWinPC::Run()
{
    const bool started = Init() && Start();
    if (started)
    {
        RunFrames();
    }
    if (started || Closing)
    {
        Release();
        return 0;
    }
    const std::wstring title = GetAppConfig()->GetTitle();
    const std::wstring log = kvt::FromPath(CGlobalFileSystemGetInstance2()->GetUserFolder() / "log.html");
    Release(); // the window would cover what is told
    ShowStartProblem(title, StartProblem.empty() ? L"The log tells why: " + log : StartProblem);
    return 1;
}

void CGameAppWinPC::RunFrames()
{
    const auto frame = duration_cast<Clock::duration>(duration<double>(1.0 / GetAppConfig()->GetFps()));
    Clock::time_point last = Clock::now(), next = last;
    bool hadFocus = false;  // a new window plays also while it waits for it
    bool disturbed = false; // by the desktop, which may have lost the picture
    while (PumpEvents())
    {
        hadFocus = hadFocus || Window->IsActive();
        if (const bool active = Window->IsActive() || !hadFocus; active != IsActive())
        {
            SetActive(active);
            disturbed = true;
        }
        FollowWindow();
        if (!IsActive())
        {
            if (disturbed)
            {
                ShowPicture();
            }
            std::this_thread::sleep_for(IdleSleep);
            SDL_PumpEvents();
            disturbed = SDL_HasEvent(SDL_WINDOWEVENT);
            last = next = Clock::now();
            continue;
        }
        const Clock::time_point now = Clock::now();
        const float dt = std::min(duration<float>(now - last).count(), MaxFrameTime);
        last = now;
        if (!RunFrame(dt))
        {
            return;
        }
        next = std::max(next + frame, Clock::now());
        std::this_thread::sleep_until(next);
    }
}

// Player and desktop may change it at any time, not only when the game asks.
void CGameAppWinPC::FollowWindow()
{
    if (SDL_GetWindowFlags(Window->Get()) & SDL_WINDOW_MINIMIZED)
    {
        return; // Windows would tell a size that it does not have
    }
    if (SDL_GetWindowDisplayIndex(Window->Get()) != Display)
    {
        Window->FitIntoDisplay();
        LookAtDisplay();
    }
    int width = 0, height = 0;
    Window->GetPixelSize(width, height);
    if (width != Width || height != Height)
    {
        Width = width;
        Height = height;
        UpdateLayout();
        GetGame()->ReInit();
    }
}

// What the options offer.
void CGameAppWinPC::LookAtDisplay()
{
    Display = SDL_GetWindowDisplayIndex(Window->Get());
    const kvtcore::SVideoMode desktop = Window->GetDesktopMode();
    BaseAppSettings.DesktopWidth = desktop.Width;
    BaseAppSettings.DesktopHeight = desktop.Height;
    BaseAppSettings.VideoModes = GetBestModes(*Window);
}

bool CGameAppWinPC::PumpEvents()
{
    Closing = Closing || !Window->PumpEvents();
    return !Closing;
}

kvtcore::CWindow* CGameAppWinPC::OpenWindow()
{
    SBaseAppSettings& settings = BaseAppSettings;
    settings.WindowedWidth = GetAppConfig()->GetWindowWidth();
    settings.WindowedHeight = GetAppConfig()->GetWindowHeight();
    settings.Video = settings.VideoPending = ReadVideoSettings();

    Window = std::make_unique<kvtcore::CWindow>();
    AskForDisplay();
    if (Window->Open(GetAppConfig()->GetTitle(), ToDisplay(settings.Video)) < 0)
    {
        StartProblem = SDL_GetCurrentVideoDriver()
                           ? L"It needs a graphics driver with OpenGL 3.3. The maker of your computer or graphics "
                             L"card offers the newest one; over a remote desktop there is none."
                           : L"There is no display to show it on.";
        return nullptr;
    }
    EndInOrderWithSession();
    if (ToDisplay(settings.Video).FullScreen && !Window->IsFullScreen()) // the size is that of another screen
    {
        settings.Video = settings.VideoPending = {.FullScreen = true, .Width = 0, .Height = 0};
        Window->SetMode(settings.Video);
    }
    Window->GetPixelSize(Width, Height);
    LookAtDisplay();
    return Window.get();
}

void CGameAppWinPC::CloseWindow()
{
    Window.reset();
}

bool CGameAppWinPC::ChangeDisplay(const kvtcore::SVideoMode& mode)
{
    // The size may be one that the player has chosen on another display.
    const bool changed = Window->SetMode(ToDisplay(mode)) >= 0 ||
                         (mode.FullScreen && Window->SetMode({.FullScreen = true, .Width = 0, .Height = 0}) >= 0);
    Window->GetPixelSize(Width, Height);
    UpdateLayout();
    return changed;
}

std::filesystem::path FindGameFolder()
{
    std::error_code error;
    char* base = SDL_GetBasePath();
    const std::filesystem::path program = kvt::ToPath(base ? base : "");
    SDL_free(base);
    for (const std::filesystem::path& folder : {program, std::filesystem::current_path(error)})
    {
        if (std::filesystem::exists(folder / "DataUnpack" / "config.xml", error))
        {
            return folder;
        }
    }
    return {};
}
