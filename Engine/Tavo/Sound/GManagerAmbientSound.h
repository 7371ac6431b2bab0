#pragma once

#include <string>
#include <vector>

namespace kvtgame {

// The ambience of one scene: wind that blows all the time, gulls that cry now and then. An added sound begins at
// once; after StopSounds the list waits for the next StartSounds.
class CGManagerAmbientSound
{
public:
    CGManagerAmbientSound() = default;
    ~CGManagerAmbientSound();
    CGManagerAmbientSound(const CGManagerAmbientSound&) = delete;
    CGManagerAmbientSound& operator=(const CGManagerAmbientSound&) = delete;

    // Without variants it loops. Otherwise one of name + "_%.2d", 1 to `variants`, plays after each pause between the
    // two limits (seconds, from one beginning to the next).
    void AddSound(const std::wstring& name, float volume, float fadeIn, int variants, float minPause, float maxPause);
    void DelSound(const std::wstring& name, float fade);

    void StartSounds();
    void UpdateSounds(float dt);
    void StopSounds(float fade); // the list stays
    void PauseSounds();
    void UnPauseSounds();
    void Clear();

private:
    struct SAmbient
    {
        std::wstring Name;
        float Volume = 1;
        float FadeIn = 0;
        int Variants = 0;
        float MinPause = 0, MaxPause = 0;
        float Pause = 0; // seconds until the next variant
        std::wstring LastVariant;
        bool Running = false;

        void DrawPause();
    };

    void Start(SAmbient& sound);
    void Stop(SAmbient& sound, float fade);
    void Pause(bool pause);

    std::vector<SAmbient> Sounds;
    bool Paused = false;
};

}
