#include "Levels/Parts/BackSounds.h"

#include "Logic/ActionSounds.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Sound/GameSoundSystem.h"

// Whatever silences a scene also reaches the close-up that lies over it.
template <class F> void CBackSounds::ForEachShown(F call)
{
    call(*this);
    if (const CBaseBack* region = Scene.GetShownRegion())
    {
        call(region->GetSounds());
    }
}

void CBackSounds::AddSound(Str name, float volume, float delay, bool overlap)
{
    Sounds.AddSound(name, volume, delay, overlap);
}

void CBackSounds::Run(const SBackAction& action)
{
    if (action.Type == ActionType::Sound)
    {
        AddSoundOf(action, Sounds);
    }
    else
    {
        AddAmbientOf(action, action.Type == ActionType::Musik ? Music : Ambience);
    }
}

void CBackSounds::Stop(const SBackAction& action)
{
    if (action.Type != ActionType::Sound)
    {
        (action.Type == ActionType::Musik ? Music : Ambience).DelSound(action.par1, action.par_f1);
    }
    else if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->Stop(action.par1, action.par_f1);
    }
}

void CBackSounds::Clear()
{
    Sounds.Clear();
    Music.Clear();
    Ambience.Clear();
}

void CBackSounds::UpdateSounds(float dt)
{
    UpdateAmbientSounds(dt);
    Sounds.UpdateSounds();
}

void CBackSounds::UpdateAmbientSounds(float dt)
{
    Ambience.UpdateSounds(dt);
    Music.UpdateSounds(dt);
}

void CBackSounds::UpdateBackSounds(float dt)
{
    ForEachShown([dt](CBackSounds& one) { one.UpdateAmbientSounds(dt); });
}

void CBackSounds::PauseSounds()
{
    ForEachShown([](CBackSounds& one) { one.Sounds.PauseSounds(); });
}

void CBackSounds::UnPauseSounds()
{
    ForEachShown([](CBackSounds& one) { one.Sounds.UnPauseSounds(); });
}

// A door that was opened, or what was won, is heard on the way to the next scene.
void CBackSounds::StopSounds()
{
    constexpr float fade = 1.5f; // seconds
    ForEachShown([](CBackSounds& one) { one.Sounds.StopSounds(fade); });
}

void CBackSounds::PauseAmbientSounds()
{
    ForEachShown([](CBackSounds& one) { one.Ambience.PauseSounds(); });
}

void CBackSounds::UnPauseAmbientSounds()
{
    ForEachShown([](CBackSounds& one) { one.Ambience.UnPauseSounds(); });
}

void CBackSounds::StopAmbientSounds(float fade)
{
    ForEachShown([fade](CBackSounds& one) { one.Ambience.StopSounds(fade); });
}

void CBackSounds::StopMusic(float fade)
{
    ForEachShown([fade](CBackSounds& one) { one.Music.StopSounds(fade); });
}

void CBackSounds::StopAllSounds()
{
    StopSounds();
    StopAmbientSounds(0);
    StopMusic(0);
}
