#include "Tavo/Sound/SoundDevice.h"

#include <atomic>

#include <AL/alext.h>

namespace kvtgame {
namespace {

std::atomic<bool> DefaultIsNew = false;

void ALC_APIENTRY NoteNewDefault(ALCenum, ALCenum kind, ALCdevice*, ALCsizei, const ALCchar*, void*) noexcept
{
    DefaultIsNew = DefaultIsNew || kind == ALC_PLAYBACK_DEVICE_SOFT;
}

bool WatchDefault()
{
    // Players may put another OpenAL in the place of ours, and older ones lack these.
    const auto setCallback =
        reinterpret_cast<LPALCEVENTCALLBACKSOFT>(alcGetProcAddress(nullptr, "alcEventCallbackSOFT"));
    const auto control = reinterpret_cast<LPALCEVENTCONTROLSOFT>(alcGetProcAddress(nullptr, "alcEventControlSOFT"));
    if (!setCallback || !control)
    {
        return false;
    }
    setCallback(NoteNewDefault, nullptr);
    constexpr ALCenum change = ALC_EVENT_TYPE_DEFAULT_DEVICE_CHANGED_SOFT;
    return control(1, &change, ALC_TRUE);
}

}

bool CSoundDevice::IsDefaultNew()
{
    [[maybe_unused]] static const bool watches = WatchDefault();
    return DefaultIsNew.exchange(false);
}

}
