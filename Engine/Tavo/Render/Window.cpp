#include "Tavo/Render/Window.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Input/InputKeyboardWinPC.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Render/DeviceServices.h"

#include <algorithm>
#include <string_view>

#include <SDL.h>
#include <epoxy/gl.h>

namespace kvtcore {
namespace {

constexpr float DesignWidth = 1024, DesignHeight = 768;
constexpr float MaxWidth = 1366, MaxHeight = 900;
constexpr int MinWidth = 512, MinHeight = 384; // points; the player cannot drag the window smaller

struct SKey
{
    SDL_Keycode From;
    int To;
};

constexpr SKey Keys[] = {
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_TAB, Key::Tab},
    {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter},
    {SDLK_ESCAPE, Key::Escape},
    {SDLK_AC_BACK, Key::Escape},
    {SDLK_SPACE, Key::Space},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_END, Key::End},
    {SDLK_HOME, Key::Home},
    {SDLK_LEFT, Key::Left},
    {SDLK_UP, Key::Up},
    {SDLK_RIGHT, Key::Right},
    {SDLK_DOWN, Key::Down},
    {SDLK_DELETE, Key::Delete},
    {SDLK_KP_0, Key::Numpad0},
    {SDLK_KP_PLUS, Key::Add},
    {SDLK_KP_MINUS, Key::Subtract},
};

// Letters go by what the layout types. Where that is no Latin letter, the place of the key decides, so that shortcuts
// work on a Cyrillic keyboard too.
int ToKeyCode(const SDL_Keysym& key)
{
    if (const SKey* found = kvt::Find(Keys, key.sym, &SKey::From))
    {
        return found->To;
    }
    if (key.sym >= SDLK_F1 && key.sym <= SDLK_F12)
    {
        return Key::F1 + (key.sym - SDLK_F1);
    }
    if (key.sym >= SDLK_KP_1 && key.sym <= SDLK_KP_9)
    {
        return Key::Numpad0 + 1 + (key.sym - SDLK_KP_1);
    }
    if (key.sym >= SDLK_a && key.sym <= SDLK_z)
    {
        return 'A' + (key.sym - SDLK_a);
    }
    if (key.sym >= SDLK_0 && key.sym <= SDLK_9)
    {
        return '0' + (key.sym - SDLK_0);
    }
    if (key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z)
    {
        return 'A' + (key.scancode - SDL_SCANCODE_A);
    }
    return -1;
}

int ToMouseButton(uint8_t button)
{
    return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : -1;
}

// Video and the graphics driver stay for the rest of the program: drivers leak when they are unloaded.
bool StartVideo()
{
    static const bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
    return started;
}

// Windows without a graphics driver, or seen from afar, has OpenGL 1.1. SDL hands that out instead of what was asked
// for, and the first newer function would end the program without a word.
bool IsNewEnough()
{
    const int version = epoxy_gl_version();
    if (version < 33)
    {
        SDL_SetError("OpenGL %d.%d is too old", version / 10, version % 10);
    }
    return version >= 33;
}

int GetDisplay(SDL_Window* window)
{
    return window ? std::max(SDL_GetWindowDisplayIndex(window), 0) : 0;
}

// Where a window can lie on its screen: beside the desktop's panels, and with the frame still on the screen. Before
// there is a window nobody knows the frame.
SDL_Rect GetRoom(SDL_Window* window)
{
    SDL_Rect room{0, 0, int(DesignWidth), int(DesignHeight)};
    SDL_GetDisplayUsableBounds(GetDisplay(window), &room);
    int top = 0, left = 0, bottom = 0, right = 0;
    if (window && SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right) != 0)
    {
        top = 72; // Wayland tells neither frame nor panels: these are a usual title and a usual panel
    }
    return {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
}

// The desktop gives a window its frame a moment after it has asked for one. Some desktops have none to give.
void WaitForFrame(SDL_Window* window)
{
    constexpr int looks = 20, pause = 10; // milliseconds
    int top = 0;
    for (int i = 0; i < looks && SDL_GetWindowBordersSize(window, &top, nullptr, nullptr, nullptr) == 0 && top == 0;
         ++i)
    {
        SDL_Delay(pause);
        SDL_PumpEvents();
    }
}

void PutInMiddle(SDL_Window* window, const SVideoMode& size)
{
    const SDL_Rect room = GetRoom(window);
    const int width = std::min(size.Width, room.w), height = std::min(size.Height, room.h);
    SDL_SetWindowSize(window, width, height);
    SDL_SetWindowPosition(window, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2);
}

// Then it is the size of another screen. Where there are two, asking for it would end the program.
bool IsBeyond(const SVideoMode& desktop, const SVideoMode& mode)
{
    return mode.Width > desktop.Width || mode.Height > desktop.Height;
}

SVideoMode ToVideoMode(const SDL_DisplayMode& mode)
{
    return {true, mode.w, mode.h, mode.refresh_rate};
}

}

SViewFit::SViewFit(int windowWidth, int windowHeight)
{
    const float width = float(std::max(windowWidth, 1)), height = float(std::max(windowHeight, 1));
    Scale = std::min(width / DesignWidth, height / DesignHeight);
    Width = std::min(width / Scale, MaxWidth);
    Height = std::min(height / Scale, MaxHeight);
}

CWindow::~CWindow()
{
    if (Context)
    {
        SDL_GL_DeleteContext(Context);
    }
    if (Window)
    {
        SDL_DestroyWindow(Window);
    }
}

int32_t CWindow::Open(const std::wstring& title, const SVideoMode& mode)
{
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"); // CDeviceBackLightWinPC keeps it away where it disturbs
    SDL_SetHint(SDL_HINT_VIDEO_WAYLAND_EMULATE_MOUSE_WARP, "0"); // it would catch the pointer after a change of mode
    SDL_SetHint(SDL_HINT_WINDOWS_DPI_SCALING, "1"); // else Windows enlarges a small picture where all is shown larger
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1"); // the list from which Windows lets pick Chinese and Japanese letters
    if (!StartVideo())
    {
        LogError(L"There is no display: %s", kvt::FromUtf8(SDL_GetError()));
        return KVT_FAIL;
    }
    Offscreen = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
    Title = title;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // CCanvas tells why
    if (!Create(mode))
    {
        LogError(L"The window cannot be opened: %s", kvt::FromUtf8(SDL_GetError()));
        return KVT_FAIL;
    }
    if (!Offscreen && SetMode(mode) < 0)
    {
        LogWarning(L"Full screen is not possible: %s", kvt::FromUtf8(SDL_GetError()));
    }
    SDL_GL_SetSwapInterval(1);
    return 0;
}

// A window with the context of the one before it, or with a new one.
bool CWindow::Create(const SVideoMode& mode)
{
    int width = mode.Width > 0 ? mode.Width : int(DesignWidth);
    int height = mode.Height > 0 ? mode.Height : int(DesignHeight);
    if (!Offscreen) // there the size is that of the picture, however large
    {
        const SDL_Rect room = GetRoom(nullptr);
        width = std::min(width, room.w);
        height = std::min(height, room.h);
    }
    SDL_Window* window =
        SDL_CreateWindow(kvt::ToUtf8(Title).c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                         SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE);
    if (!window)
    {
        return false;
    }
    SDL_SetWindowMinimumSize(window, std::min(width, MinWidth), std::min(height, MinHeight));
    void* context = Context ? Context : SDL_GL_CreateContext(window);
    if (!context || SDL_GL_MakeCurrent(window, context) != 0 || !IsNewEnough())
    {
        SDL_DestroyWindow(window);
        return false;
    }
    if (Window)
    {
        SDL_DestroyWindow(Window);
    }
    Window = window;
    Context = context;
    return true;
}

int32_t CWindow::SetMode(const SVideoMode& mode)
{
    if (!Window)
    {
        return KVT_FAIL;
    }
    if (Offscreen)
    {
        return Create(mode) ? 0 : KVT_FAIL;
    }
    if (!mode.FullScreen)
    {
        const bool left = SDL_SetWindowFullscreen(Window, 0) == 0;
        WaitForFrame(Window);
        PutInMiddle(Window, mode);
        return left ? 0 : KVT_FAIL;
    }
    const SVideoMode desktop = GetDesktopMode();
    if (mode.Width == 0 || (mode.Width == desktop.Width && mode.Height == desktop.Height))
    {
        // A display without a window manager leaves the window as it is. Windows enlarges it, but one that has the full
        // size already keeps the room of its frame.
        if (!IsFullScreen() && std::string_view(SDL_GetCurrentVideoDriver()) != "windows")
        {
            PutInMiddle(Window, desktop);
        }
        return SDL_SetWindowFullscreen(Window, SDL_WINDOW_FULLSCREEN_DESKTOP) == 0 ? 0 : KVT_FAIL;
    }
    const SDL_DisplayMode wanted = {0, mode.Width, mode.Height, mode.RefreshRate, nullptr};
    SDL_DisplayMode closest;
    const bool changed =
        !IsBeyond(desktop, mode) && SDL_GetClosestDisplayMode(SDL_GetWindowDisplayIndex(Window), &wanted, &closest) &&
        closest.w == mode.Width && closest.h == mode.Height && SDL_SetWindowDisplayMode(Window, &closest) == 0 &&
        SDL_SetWindowFullscreen(Window, SDL_WINDOW_FULLSCREEN) == 0;
    return changed ? 0 : KVT_FAIL;
}

// Windows enlarges a window that is moved to a display where all is shown larger, and the panel at its lower edge may
// then lie below the screen. Other desktops move it on while the player still holds it: there it must stay as it is.
void CWindow::FitIntoDisplay()
{
    SVideoMode size;
    SDL_GetWindowSize(Window, &size.Width, &size.Height);
    const SDL_Rect room = GetRoom(Window);
    const bool fits = size.Width <= room.w && size.Height <= room.h;
    const bool isFree = !(SDL_GetWindowFlags(Window) & (SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED));
    if (!fits && isFree && std::string_view(SDL_GetCurrentVideoDriver()) == "windows")
    {
        PutInMiddle(Window, size);
    }
}

std::vector<SVideoMode> CWindow::GetModes() const
{
    std::vector<SVideoMode> modes;
    const SVideoMode desktop = GetDesktopMode();
    const int display = GetDisplay(Window);
    for (int i = 0; i < SDL_GetNumDisplayModes(display); ++i)
    {
        SDL_DisplayMode known;
        const SVideoMode mode = SDL_GetDisplayMode(display, i, &known) == 0 ? ToVideoMode(known) : SVideoMode{};
        if (mode.FullScreen && !IsBeyond(desktop, mode) && !kvt::Find(modes, mode))
        {
            modes.push_back(mode);
        }
    }
    return modes;
}

SVideoMode CWindow::GetDesktopMode() const
{
    SDL_DisplayMode mode;
    return SDL_GetDesktopDisplayMode(GetDisplay(Window), &mode) == 0 ? ToVideoMode(mode)
                                                                     : SVideoMode{.FullScreen = true};
}

std::string CWindow::GetRenderer() const
{
    const GLubyte* name = glGetString(GL_RENDERER);
    return name ? reinterpret_cast<const char*>(name) : "";
}

void CWindow::GetPixelSize(int& width, int& height) const
{
    SDL_GL_GetDrawableSize(Window, &width, &height);
}

bool CWindow::IsActive() const
{
    return Offscreen || (Window && (SDL_GetWindowFlags(Window) & SDL_WINDOW_INPUT_FOCUS));
}

bool CWindow::IsFullScreen() const
{
    return Offscreen || (Window && (SDL_GetWindowFlags(Window) & SDL_WINDOW_FULLSCREEN));
}

bool CWindow::PumpEvents()
{
    if (CDeviceBackLightWinPC* light = CGlobalDeviceBackLightGetInstance2())
    {
        light->NextFrame();
    }
    bool open = true;
    for (SDL_Event event; SDL_PollEvent(&event);)
    {
        open = open && event.type != SDL_QUIT;
        FeedMouse(event);
        FeedKeyboard(event);
    }
    return open;
}

void CWindow::FeedMouse(const SDL_Event& event)
{
    CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    if (!mouse)
    {
        return;
    }
    switch (event.type)
    {
    case SDL_MOUSEMOTION:
        mouse->SetTouch(event.motion.which == SDL_TOUCH_MOUSEID);
        FeedPointer(event.motion.x, event.motion.y, true);
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        mouse->SetTouch(event.button.which == SDL_TOUCH_MOUSEID);
        FeedPointer(event.button.x, event.button.y, true);
        mouse->Feed(ToMouseButton(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
        break;
    case SDL_MOUSEWHEEL:
        mouse->FeedWheel(event.wheel.preciseY * (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.f : 1.f));
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_MULTIGESTURE:
        FeedFingers(event);
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_LEAVE)
        {
            int x = 0, y = 0;
            SDL_GetMouseState(&x, &y);
            FeedPointer(x, y, false);
        }
        else if (event.window.event == SDL_WINDOWEVENT_MOVED || event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
        {
            FeedRestingPointer();
        }
        else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST || event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
        {
            mouse->SetActive(Offscreen || event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED);
        }
        break;
    default:
        break;
    }
}

// One finger is the mouse already. While there are more, the pointer is in their middle.
void CWindow::FeedFingers(const SDL_Event& event)
{
    CInputMouseWinPC& mouse = *CGlobalMouseGetInstance2();
    int x = 0, y = 0;
    if (event.type == SDL_MULTIGESTURE)
    {
        SDL_GetWindowSize(Window, &x, &y);
        x = int(float(x) * event.mgesture.x);
        y = int(float(y) * event.mgesture.y);
        mouse.FeedPinch(event.mgesture.dDist);
    }
    else
    {
        SDL_GetMouseState(&x, &y);
        mouse.FeedFinger(event.type == SDL_FINGERDOWN);
    }
    FeedPointer(x, y, true);
}

// The window has changed below it. Other systems tell that as a motion.
void CWindow::FeedRestingPointer()
{
    if (std::string_view(SDL_GetCurrentVideoDriver()) != "x11")
    {
        return;
    }
    int x = 0, y = 0, left = 0, top = 0;
    SDL_GetGlobalMouseState(&x, &y);
    SDL_GetWindowPosition(Window, &left, &top);
    FeedPointer(x - left, y - top, SDL_GetMouseFocus() == Window);
}

// From window points, counted from the upper left corner, to units.
void CWindow::FeedPointer(int x, int y, bool inside)
{
    int width = 0, height = 0;
    SDL_GetWindowSize(Window, &width, &height);
    const float scale = SViewFit(width, height).Scale;
    CGlobalMouseGetInstance2()->FeedMove((float(x) - float(width) / 2) / scale, (float(height) / 2 - float(y)) / scale,
                                         inside);
}

void CWindow::FeedKeyboard(const SDL_Event& event)
{
    CInputKeyboardWinPC* keyboard = CGlobalKeyboardGetInstance2();
    if (!keyboard)
    {
        return;
    }
    if (event.type == SDL_KEYDOWN || event.type == SDL_KEYUP)
    {
        keyboard->Feed(ToKeyCode(event.key.keysym), event.type == SDL_KEYDOWN); // edit boxes repeat by themselves
    }
    else if (event.type == SDL_TEXTINPUT)
    {
        keyboard->FeedText(kvt::FromUtf8(event.text.text));
    }
    else if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
    {
        keyboard->Reset();
    }
}

}
