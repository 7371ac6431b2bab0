#include "App/Source/WinPC/SystemCursor.h"

#include <SDL.h>

void CSystemCursor::Render()
{
    RenderHint();
    ShowSystemCursor(IsVisible());
}

void ShowSystemCursor(bool show)
{
    if ((SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE) != show)
    {
        SDL_ShowCursor(show ? SDL_ENABLE : SDL_DISABLE);
    }
}
