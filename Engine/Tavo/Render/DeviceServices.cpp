#include "Tavo/Render/DeviceServices.h"

#include <SDL.h>

namespace kvtcore {
namespace {

constexpr uint64_t LitTime = 60'000; // ms

}

CDeviceBackLightWinPC::~CDeviceBackLightWinPC()
{
    if (Until && SDL_WasInit(SDL_INIT_VIDEO))
    {
        SDL_EnableScreenSaver();
    }
}

void CDeviceBackLightWinPC::KeepOn()
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))
    {
        return;
    }
    if (!Until)
    {
        SDL_DisableScreenSaver();
    }
    Until = SDL_GetTicks64() + LitTime;
}

void CDeviceBackLightWinPC::NextFrame()
{
    if (Until && SDL_GetTicks64() >= Until)
    {
        SDL_EnableScreenSaver();
        Until = 0;
    }
}

}
