#include "Tavo/Sound/GManagerAmbientSound.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>

namespace kvtgame {

CGManagerAmbientSound::~CGManagerAmbientSound()
{
    Clear();
}

void CGManagerAmbientSound::AddSound(const std::wstring& name, float volume, float fadeIn, int variants, float minPause,
                                     float maxPause)
{
    auto sound = std::ranges::find(Sounds, name, &SAmbient::Name);
    if (sound == Sounds.end())
    {
        sound = Sounds.emplace(sound);
        sound->Name = name;
    }
    else if (sound->Running && sound->Volume != volume)
    {
        Stop(*sound, fadeIn); // the new volume comes in over the old one
    }
    sound->Volume = volume;
    sound->FadeIn = fadeIn;
    sound->Variants = variants;
    sound->MinPause = minPause;
    sound->MaxPause = std::max(minPause, maxPause);
    Start(*sound);
}

void CGManagerAmbientSound::DelSound(const std::wstring& name, float fade)
{
    const auto sound = std::ranges::find(Sounds, name, &SAmbient::Name);
    if (sound != Sounds.end())
    {
        Stop(*sound, fade);
        Sounds.erase(sound);
    }
}

void CGManagerAmbientSound::Start(SAmbient& sound)
{
    CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance();
    if (!system || sound.Running)
    {
        return;
    }
    sound.Running = true;
    if (sound.Variants > 0)
    {
        sound.DrawPause();
        return;
    }
    system->Play(sound.Name, {.Owner = this, .Volume = sound.Volume, .FadeIn = sound.FadeIn, .Loop = true});
}

void CGManagerAmbientSound::Stop(SAmbient& sound, float fade)
{
    sound.Running = false;
    if (CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance())
    {
        system->Stop(sound.Variants > 0 ? sound.LastVariant : sound.Name, fade, this);
    }
}

void CGManagerAmbientSound::SAmbient::DrawPause()
{
    Pause = MinPause + (MaxPause - MinPause) * kvt::RandomUnit();
}

void CGManagerAmbientSound::UpdateSounds(float dt)
{
    CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance();
    if (!system || Paused)
    {
        return;
    }
    for (SAmbient& sound : Sounds)
    {
        if (!sound.Running || sound.Variants < 1)
        {
            continue;
        }
        sound.Pause -= dt;
        if (sound.Pause <= 0)
        {
            sound.LastVariant = kvt::Format(L"%s_%.2d", sound.Name, 1 + kvt::PickRandom(sound.Variants));
            system->Play(sound.LastVariant, {.Owner = this, .Volume = sound.Volume, .FadeIn = sound.FadeIn});
            sound.DrawPause();
        }
    }
}

void CGManagerAmbientSound::StartSounds()
{
    for (SAmbient& sound : Sounds)
    {
        Start(sound);
    }
}

void CGManagerAmbientSound::StopSounds(float fade)
{
    for (SAmbient& sound : Sounds)
    {
        sound.Running = false;
    }
    if (CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance())
    {
        system->StopAll(this, fade); // several variants may still sound
    }
    Paused = false;
}

void CGManagerAmbientSound::PauseSounds()
{
    Pause(true);
}

void CGManagerAmbientSound::UnPauseSounds()
{
    Pause(false);
}

void CGManagerAmbientSound::Pause(bool pause)
{
    Paused = pause;
    if (CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance())
    {
        system->PauseAll(this, pause);
    }
}

void CGManagerAmbientSound::Clear()
{
    StopSounds(0);
    Sounds.clear();
}

}
