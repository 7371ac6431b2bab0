#include "Levels/BaseBack.h"

#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

// The managers exist once the scene has been loaded; before that it is silent.

void CBaseBack::AddSound(Str name, float volume, float delay, bool overlap)
{
    if (Sounds)
    {
        Sounds->AddSound(name, volume, delay, overlap);
    }
}

void CBaseBack::UpdateSounds(float dt)
{
    CBaseBack::UpdateBackSounds(dt);
    if (Sounds)
    {
        Sounds->UpdateSounds();
    }
}

void CBaseBack::UpdateBackSounds(float dt)
{
    if (Ambience)
    {
        Ambience->UpdateSounds(dt);
        Music->UpdateSounds(dt);
    }
}

void CBaseBack::PauseSounds()
{
    if (Sounds)
    {
        Sounds->PauseSounds();
    }
}

void CBaseBack::UnPauseSounds()
{
    if (Sounds)
    {
        Sounds->UnPauseSounds();
    }
}

void CBaseBack::StopSounds()
{
    if (Sounds)
    {
        Sounds->StopSounds(0);
    }
}

void CBaseBack::PauseAmbientSounds()
{
    if (Ambience)
    {
        Ambience->PauseSounds();
    }
}

void CBaseBack::UnPauseAmbientSounds()
{
    if (Ambience)
    {
        Ambience->UnPauseSounds();
    }
}

void CBaseBack::StopAmbientSounds(float fade)
{
    if (Ambience)
    {
        Ambience->StopSounds(fade);
    }
}

void CBaseBack::StopMusic(float fade)
{
    if (Music)
    {
        Music->StopSounds(fade);
    }
}

void CBaseBack::StopAllSounds()
{
    StopSounds();
    StopAmbientSounds(0);
    StopMusic(0);
}

void CBaseBack::PauseObjects()
{
    for (SBackObject& entry : Entries)
    {
        if (entry.Object && entry.Pausable)
        {
            entry.Object->Pause();
        }
    }
}

void CBaseBack::UnPauseObjects()
{
    for (SBackObject& entry : Entries)
    {
        if (entry.Object && entry.Pausable)
        {
            entry.Object->UnPause();
        }
    }
}
