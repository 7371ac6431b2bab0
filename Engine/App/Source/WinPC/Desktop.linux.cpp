#include "App/Source/WinPC/Desktop.h"

#include <csignal>
#include <cstdlib>
#include <string_view>

#include <SDL.h>

// Left alone, SDL falls back on drivers without a display: the player would see nothing and never know why. The order
// is its own. Wayland, where the picture can be finer, comes second since SDL's windows there are less tried.
void AskForDisplay()
{
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER))
    {
        const bool wayland = std::getenv("XDG_RUNTIME_DIR"); // it cannot run without, and complains aloud
        SDL_SetHint(SDL_HINT_VIDEODRIVER, wayland ? "x11,wayland,KMSDRM" : "x11,KMSDRM");
    }
}

// SDL takes SIGTERM for a closed window, so the game is saved. Closing the terminal is no reason to lose it either.
void EndInOrderWithSession()
{
    const auto before = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
    if (before == SIG_IGN) // the player wants it to go on without the terminal
    {
        std::signal(SIGHUP, SIG_IGN);
    }
}

bool PrepareMessageBox()
{
    for (const int end : {SIGINT, SIGTERM, SIGHUP})
    {
        std::signal(end, SIG_DFL); // there is no game any more that SDL could tell
    }
    // Off-screen nobody could close the box, although there may be a desktop.
    const char* driver = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    return (std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY")) &&
           (!driver || std::string_view(driver) != "offscreen");
}
