#include "Tavo/Sound/GameSoundSystem.h"

#include <cstdlib>

#include <AL/alext.h>
#include <dlfcn.h>
#include <gtest/gtest.h>

// ---- A sound card for machines without one, which the test can pull out: these stand in for OpenAL's own.

namespace {

const int OnlySilentCards = setenv("ALSOFT_DRIVERS", "null", 1);
bool PluggedIn = true;

}

extern "C" ALCdevice* alcOpenDevice(const ALCchar* name)
{
    static const auto open = reinterpret_cast<LPALCOPENDEVICE>(dlsym(RTLD_NEXT, "alcOpenDevice"));
    return PluggedIn ? open(name) : nullptr;
}

extern "C" void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values)
{
    static const auto get = reinterpret_cast<LPALCGETINTEGERV>(dlsym(RTLD_NEXT, "alcGetIntegerv"));
    get(device, what, size, values);
    *values = what == ALC_CONNECTED ? PluggedIn : *values;
}

namespace {

TEST(SoundCard, ThatWasLostIsUsedAgainWhenItComesBack)
{
    kvtgame::CGameSoundSystem system;
    ASSERT_EQ(system.Init(), 0);
    PluggedIn = false;
    for (int second = 0; second < 10; ++second)
    {
        system.Update(1);
        EXPECT_FALSE(system.IsDevice());
    }
    PluggedIn = true;
    system.Update(1);
    system.Update(1);
    EXPECT_TRUE(system.IsDevice());
}

}
