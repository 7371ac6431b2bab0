#include "App/Source/WinPC/SystemCursor.h"

#include <SDL.h>

void CSystemCursor::NextFrame(float dt)
{
    CMouseCursor::NextFrame(dt);
    Visible = true;
}

void CSystemCursor::Render()
{
    RenderHint();
    ShowSystemCursor(Visible);
}

void ShowSystemCursor(bool show)
{
    if ((SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE) != show)
    {
        SDL_ShowCursor(show ? SDL_ENABLE : SDL_DISABLE);
    }
}
