#include "Interface/WindowKit/PlaySound.h"

#include "Tavo/Sound/GameSoundSystem.h"

void PlaySound(const wchar_t* name)
{
    kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    if (name && sound)
    {
        sound->Play(name);
    }
}
