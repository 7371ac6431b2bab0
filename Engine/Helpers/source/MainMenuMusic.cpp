#include "Helpers/source/MainMenuMusic.h"

#include "Tavo/Sound/GameSoundSystem.h"

namespace {

constexpr float FadeIn = 1.5f; // seconds

void GoOn(const wchar_t* name)
{
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->PlayLoop(name, FadeIn);
    }
}

}

void PlayMainMenuMusic()
{
    GoOn(L"MainMenu");
    PlayMainMenuSea();
}

void PlayMainMenuSea()
{
    GoOn(L"AS_MainMenu2");
}

void StopMainMenuMusic(float fade)
{
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->Rest(L"MainMenu", fade);
        sound->Stop(L"IntroSound", fade);
        sound->Rest(L"AS_MainMenu2", fade);
    }
}
