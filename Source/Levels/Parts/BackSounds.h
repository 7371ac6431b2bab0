#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

class CBaseBack;

// What is heard in one scene: single sounds, ambience and music.
class CBackSounds
{
public:
    explicit CBackSounds(const CBaseBack& scene) : Scene(scene) {}

    void AddSound(Str name, float volume = 1, float delay = 0, bool overlap = false);
    void Run(const SBackAction& action);  // a record of the type Sound, Musik or AmbientSound
    void Stop(const SBackAction& action); // likewise
    void UpdateSounds(float dt);          // only its own: a close-up has a frame of its own
    void Clear();

    // These also reach the close-up that lies over the scene.
    void UpdateBackSounds(float dt); // while the scene is not played: ambience and music go on
    void PauseSounds();
    void UnPauseSounds();
    void StopSounds();
    void PauseAmbientSounds();
    void UnPauseAmbientSounds();
    void StopAmbientSounds(float fade); // 0: at once
    void StopMusic(float fade);
    void StopAllSounds();

private:
    template <class F> void ForEachShown(F call);
    void UpdateAmbientSounds(float dt);

    const CBaseBack& Scene;
    kvtgame::CGManagerSound Sounds;
    kvtgame::CGManagerAmbientSound Music, Ambience;
};
