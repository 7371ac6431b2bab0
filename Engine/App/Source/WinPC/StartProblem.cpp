#include "App/Source/WinPC/StartProblem.h"

#include "Tavo/Core/Text.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <string_view>

#include <SDL.h>

namespace {

// Off-screen nobody could close the box, although there may be a desktop.
bool HasDesktop()
{
    const char* driver = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    return (std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY")) &&
           (!driver || std::string_view(driver) != "offscreen");
}

}

void ShowStartProblem(const std::wstring& title, const std::wstring& problem)
{
    const std::string text = kvt::ToUtf8(problem);
    std::fprintf(stderr, "The game cannot start. %s\n", text.c_str());
    if (HasDesktop())
    {
        for (const int end : {SIGINT, SIGTERM, SIGHUP})
        {
            std::signal(end, SIG_DFL); // there is no game any more that SDL could tell
        }
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, kvt::ToUtf8(title).c_str(),
                                 ("The game cannot start.\n" + text).c_str(), nullptr);
    }
}
