#include "Tavo/Sound/GManagerSound.h"

#include "Tavo/Sound/GameSoundSystem.h"

namespace kvtgame {

CGManagerSound::~CGManagerSound()
{
    Clear();
}

void CGManagerSound::AddSound(const std::wstring& name, float volume, float delay, bool overlap)
{
    CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance();
    if (system && (overlap || !system->IsPlaying(name, this)))
    {
        system->Play(name, {.Owner = this, .Volume = volume, .Delay = delay});
    }
}

void CGManagerSound::UpdateSounds()
{
    if (CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance())
    {
        system->CountDelays(this);
    }
}

void CGManagerSound::StopSounds(float fade)
{
    if (CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance())
    {
        system->StopAll(this, fade);
    }
}

void CGManagerSound::PauseSounds()
{
    if (CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance())
    {
        system->PauseAll(this, true);
    }
}

void CGManagerSound::UnPauseSounds()
{
    if (CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance())
    {
        system->PauseAll(this, false);
    }
}

void CGManagerSound::Clear()
{
    StopSounds(0);
}

}
