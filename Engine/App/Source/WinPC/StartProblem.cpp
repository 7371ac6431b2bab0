#include "App/Source/WinPC/StartProblem.h"

#include "App/Source/WinPC/Desktop.h"
#include "Tavo/Core/Text.h"

#include <cstdio>

#include <SDL.h>

void ShowStartProblem(const std::wstring& title, const std::wstring& problem)
{
    const std::string text = kvt::ToUtf8(problem);
    std::fprintf(stderr, "The game cannot start. %s\n", text.c_str());
    if (PrepareMessageBox())
    {
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, kvt::ToUtf8(title).c_str(),
                                 ("The game cannot start.\n" + text).c_str(), nullptr);
    }
}
