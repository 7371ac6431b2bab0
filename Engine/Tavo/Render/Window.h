#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct SDL_Window;
union SDL_Event;

namespace kvtcore {

struct SVideoMode
{
    bool FullScreen = false;
    int Width = 1024, Height = 768; // 0 by 0 in full screen: the desktop's size
    int RefreshRate = 0;            // 0: any
    bool operator==(const SVideoMode&) const = default;
};

// How the design area lies in a window or on a screen of the given size: as large as it fits, in the middle.
struct SViewFit
{
    SViewFit(int windowWidth, int windowHeight);
    float Scale;         // window pixels for one unit
    float Width, Height; // visible area in units, 1024 by 768 to 1366 by 900
};

// The game's window with its OpenGL context. The application opens it once and asks it in every frame for the player's
// input, which goes to mouse and keyboard.
class CWindow
{
public:
    CWindow() = default;
    ~CWindow();
    CWindow(const CWindow&) = delete;
    CWindow& operator=(const CWindow&) = delete;

    int32_t Open(const std::wstring& title, const SVideoMode& mode);
    int32_t SetMode(const SVideoMode& mode);  // the context stays; so do textures
    void FitIntoDisplay();                    // when it has come to another one
    std::vector<SVideoMode> GetModes() const; // of the window's display
    SVideoMode GetDesktopMode() const;
    bool PumpEvents(); // feeds mouse and keyboard; false: the player closed the window
    bool IsActive() const;
    bool IsFullScreen() const;
    SDL_Window* Get() const { return Window; }
    std::string GetRenderer() const;                  // the graphics card or program that draws, as the driver names it
    void GetPixelSize(int& width, int& height) const; // of the picture, which may be finer than the window's points

private:
    bool Create(const SVideoMode& mode);
    void FeedMouse(const SDL_Event& event);
    void FeedFingers(const SDL_Event& event);
    void FeedRestingPointer();
    void FeedPointer(int x, int y, bool inside);
    void FeedKeyboard(const SDL_Event& event);

    SDL_Window* Window = nullptr;
    void* Context = nullptr;
    std::wstring Title;
    bool Offscreen = false; // no display: the window cannot change its size, and always has the focus
};

}
