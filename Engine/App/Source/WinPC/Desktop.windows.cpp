#include "App/Source/WinPC/Desktop.h"

#include <thread>

#include <SDL.h>
#include <windows.h>

namespace {

// Whoever logs off ends all programs as soon as each window has answered. This one answers no more, and so gives the
// game the seconds that it needs to save and to end by itself.
LRESULT CALLBACK HoldSession(HWND window, UINT message, WPARAM ends, LPARAM reason)
{
    if (message == WM_ENDSESSION && ends)
    {
        SDL_Event quit{.type = SDL_QUIT};
        SDL_PushEvent(&quit);
        Sleep(INFINITE);
    }
    return DefWindowProcW(window, message, ends, reason);
}

void WaitForEndOfSession()
{
    const WNDCLASSW kind{
        .lpfnWndProc = HoldSession, .hInstance = GetModuleHandleW(nullptr), .lpszClassName = L"EndOfSession"};
    RegisterClassW(&kind);
    CreateWindowW(kind.lpszClassName, L"", 0, 0, 0, 0, 0, nullptr, nullptr, kind.hInstance, nullptr); // never shown
    for (MSG message; GetMessageW(&message, nullptr, 0, 0) > 0;)
    {
        DispatchMessageW(&message);
    }
}

}

void AskForDisplay() {} // there always is one

void EndInOrderWithSession()
{
    std::thread(WaitForEndOfSession).detach(); // while the game loads, its own windows do not answer
}

bool PrepareMessageBox()
{
    return true;
}
