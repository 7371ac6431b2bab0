#include "Logic/BaseEpisod.h"

#include "Levels/BaseLevel.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <cmath>

using kvtgame::CGameSoundSystem;

// What is heard beyond one scene: the music, one track at a time, and the ambience that all scenes share, each as loud
// as the scene wants it.

namespace {

constexpr float MusicRest = 210;                      // seconds of quiet before a track that has ended begins again
constexpr float TrackFadeOut = 3, TrackFadeIn = 2.5f; // seconds: it goes on where it was, in the middle of a bar
constexpr float Inaudible = 0.01f;

}

// ---- Music. Which track plays, and how loud, is kept with the game.

void CBaseEpisod::AddMusic(Str name)
{
    if (!kvt::Find(MusicList, name)) // the list is told anew when a game goes on
    {
        MusicList.push_back(name);
    }
}

const std::wstring* CBaseEpisod::GetMusic() const
{
    const int index = TempPlayer.GetCurrentProgress().MusicIndex;
    return index >= 0 && size_t(index) < MusicList.size() ? &MusicList[index] : nullptr;
}

void CBaseEpisod::PlayMusic(Str name)
{
    const std::wstring* current = GetMusic();
    if (current && *current != name)
    {
        StopMusic(TrackFadeOut, false);
    }
    const std::wstring* track = kvt::Find(MusicList, name);
    CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    if (!track || !sound)
    {
        return;
    }
    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    slot.MusicIndex = int(track - MusicList.data());
    slot.MusicPause = MusicRest;
    slot.MusicVolume = MusicFrom = MusicTo = MusicFadeTime = MusicFadeElapsed = 1;
    sound->SetVolume(name, 1);
    sound->PlayLoop(name, TrackFadeIn);
}

void CBaseEpisod::StopMusic(float fade, bool forget)
{
    CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    if (const std::wstring* current = GetMusic(); current && sound)
    {
        forget ? sound->Stop(*current, fade) : sound->Rest(*current, fade);
    }
    if (forget)
    {
        TempPlayer.GetCurrentProgress().MusicIndex = -1;
    }
}

void CBaseEpisod::FadeMusic(float volume, float seconds)
{
    MusicFrom = GetMusicVolume();
    MusicTo = TempPlayer.GetCurrentProgress().MusicVolume = volume;
    constexpr float shortest = 0.01f, usual = 1; // seconds
    MusicFadeTime = seconds < shortest ? usual : seconds;
    MusicFadeElapsed = 0;
}

float CBaseEpisod::GetMusicVolume() const
{
    return std::lerp(MusicFrom, MusicTo, MusicFadeElapsed / MusicFadeTime);
}

void CBaseEpisod::UpdateMusic(float dt)
{
    MusicFadeElapsed = std::min(MusicFadeElapsed + dt, MusicFadeTime);
    CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    const std::wstring* current = GetMusic();
    if (!current || !sound)
    {
        return;
    }
    if (sound->GetState(*current) > CGameSoundSystem::Held)
    {
        float& pause = TempPlayer.GetCurrentProgress().MusicPause;
        pause -= dt;
        if (pause >= 0 || State != LevelStarts || !Level->HasHintTargets(false))
        {
            return;
        }
        pause = MusicRest;
        sound->PlayLoop(*current, TrackFadeIn);
    }
    sound->SetVolume(*current, GetMusicVolume());
}

// ---- The shared ambience

void CBaseEpisod::AddGlobalAmbientSound(Str name)
{
    if (!kvt::Find(GlobalAmbientList, name, &SGlobalAmbientSound::Name))
    {
        GlobalAmbientList.push_back({.Name = name});
    }
}

// What is on show says how loud it wants a sound; before a scene that does not know it, it fades out.
float CBaseEpisod::GetWantedVolume(Str ambience) const
{
    float wanted = Level ? Level->GetNamedValue(ambience) : 0;
    if (Change.Level && Change.Level->GetNamedValue(ambience) < Inaudible)
    {
        wanted = 0;
    }
    if (Rolik)
    {
        wanted *= Rolik->VolumeAmbienBack;
    }
    const float ofRegion = HasGlobalRegion() ? GetGlobalRegion()->GetNamedValue(ambience) : -1;
    return std::max(0.0f, ofRegion >= 0 ? ofRegion : wanted);
}

void CBaseEpisod::UpdateGlobalAmbientSounds(float dt)
{
    CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    if (!sound)
    {
        return;
    }
    for (SGlobalAmbientSound& ambience : GlobalAmbientList)
    {
        const CGameSoundSystem::EState state = sound->GetState(ambience.Name);
        const float wanted = GetWantedVolume(ambience.Name);
        if (std::abs(wanted - ambience.ToVolume) > Inaudible)
        {
            ambience.FadeProgress = 0;
            ambience.FromVolume = state <= CGameSoundSystem::Held ? ambience.Volume : 0;
        }
        ambience.ToVolume = wanted;

        const float speed = ambience.FromVolume > ambience.ToVolume ? 2 : 1; // fades a second
        ambience.FadeProgress = std::min(1.0f, ambience.FadeProgress + speed * dt);
        ambience.Volume = std::lerp(ambience.FromVolume, ambience.ToVolume, ambience.FadeProgress);
        if (ambience.Volume > Inaudible)
        {
            sound->SetVolume(ambience.Name, ambience.Volume);
            if (state == CGameSoundSystem::Silent)
            {
                sound->PlayLoop(ambience.Name);
            }
        }
        else if (state <= CGameSoundSystem::Held)
        {
            constexpr float fade = 0.1f; // seconds
            sound->Stop(ambience.Name, fade);
            ambience.Volume = 0;
        }
    }
}

// ---- All of it

void CBaseEpisod::UpdateSounds(float dt)
{
    Ambience->UpdateSounds(dt);
    Music->UpdateSounds(dt);
    Sounds->UpdateSounds();
}

void CBaseEpisod::StopSounds(float fade)
{
    Ambience->StopSounds(fade);
    Music->StopSounds(fade);
    Sounds->StopSounds(fade / 2);
}

void CBaseEpisod::StopLastingSounds()
{
    constexpr float fade = 1; // seconds: never cut off
    StopMusic(fade, false);
    if (CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        for (const SGlobalAmbientSound& ambient : GlobalAmbientList)
        {
            sound->Stop(ambient.Name, fade);
        }
    }
}
