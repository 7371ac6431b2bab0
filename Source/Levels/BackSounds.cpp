/*
 * Passes orders about sound and pausing to a scene's three sound managers, for effects, ambience
 * and music, and to its objects. Most go through ForEachShown, so one call on the scene also
 * serves its open close-up.
 */
#include "Levels/BaseBack.h"

#include "Regions/BaseRegion.h"

// Whatever silences or halts a scene also reaches the close-up that lies over it.
template <class F> void CBaseBack::ForEachShown(F call)
{
    call(*this);
    // Goes one level deep: the close-up is called directly, not asked for a close-up of its own.
    if (CBaseBack* region = GetShownRegion())
    {
        call(*region);
    }
}

void CBaseBack::AddSound(Str name, float volume, float delay, bool overlap)
{
    Sounds.AddSound(name, volume, delay, overlap);
}

// Only its own: the close-up has a frame of its own.
void CBaseBack::UpdateSounds(float dt)
{
    UpdateAmbientSounds(dt);
    Sounds.UpdateSounds();
}

void CBaseBack::UpdateAmbientSounds(float dt)
{
    Ambience.UpdateSounds(dt);
    Music.UpdateSounds(dt);
}

void CBaseBack::UpdateBackSounds(float dt)
{
    // Calls the version for a single scene; calling this method here would serve the close-up
    // twice.
    ForEachShown([dt](CBaseBack& scene) { scene.UpdateAmbientSounds(dt); });
}

void CBaseBack::PauseSounds()
{
    ForEachShown([](CBaseBack& scene) { scene.Sounds.PauseSounds(); });
}

void CBaseBack::UnPauseSounds()
{
    ForEachShown([](CBaseBack& scene) { scene.Sounds.UnPauseSounds(); });
}

void CBaseBack::StopSounds()
{
    ForEachShown([](CBaseBack& scene) { scene.Sounds.StopSounds(0); });
}

void CBaseBack::PauseAmbientSounds()
{
    // Music is a separate manager and plays on.
    ForEachShown([](CBaseBack& scene) { scene.Ambience.PauseSounds(); });
}

void CBaseBack::UnPauseAmbientSounds()
{
    ForEachShown([](CBaseBack& scene) { scene.Ambience.UnPauseSounds(); });
}

void CBaseBack::StopAmbientSounds(float fade)
{
    ForEachShown([fade](CBaseBack& scene) { scene.Ambience.StopSounds(fade); });
}

void CBaseBack::StopMusic(float fade)
{
    ForEachShown([fade](CBaseBack& scene) { scene.Music.StopSounds(fade); });
}

void CBaseBack::StopAllSounds()
{
    StopSounds();
    StopAmbientSounds(0);
    // A fade of 0 for all three, so nothing is left to fade out.
    StopMusic(0);
}

void CBaseBack::PauseObjects()
{
    ForEachShown([](CBaseBack& scene) { scene.SetObjectsPaused(true); });
}

void CBaseBack::UnPauseObjects()
{
    ForEachShown([](CBaseBack& scene) { scene.SetObjectsPaused(false); });
}

void CBaseBack::SetObjectsPaused(bool paused)
{
    for (SBackObject& entry : Entries)
    {
        // Entries not marked Pausable keep moving while the scene is halted.
        if (entry.Object && entry.Pausable)
        {
            paused ? entry.Object->Pause() : entry.Object->UnPause();
        }
    }
}
