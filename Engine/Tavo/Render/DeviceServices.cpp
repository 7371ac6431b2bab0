#include "Tavo/Render/DeviceServices.h"

#include <algorithm>

#include <SDL.h>

namespace kvtcore {
namespace {

constexpr uint64_t LitTime = 60'000; // ms
constexpr std::string_view SoftwareRenderers[] = {"llvmpipe", "softpipe", "Microsoft Basic Render"};
constexpr int Slow = 2, Fast = 6;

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

CDevicePerformance::CDevicePerformance(std::string_view renderer)
{
    const auto isOne = [&](std::string_view name) { return renderer.find(name) != std::string_view::npos; };
    Level = std::ranges::any_of(SoftwareRenderers, isOne) ? Slow : Fast;
}

}
