#include "Helpers/source/MainMenuMusic.h"

#include "Tavo/Sound/GameSoundSystem.h"

void PlayMainMenuMusic()
{
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->PlayLoop(L"MainMenu");
        sound->PlayLoop(L"AS_MainMenu2");
    }
}

void StopMainMenuMusic(float fade)
{
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->Stop(L"MainMenu", fade);
        sound->Stop(L"IntroSound", fade);
        sound->Stop(L"AS_MainMenu2", fade);
    }
}
