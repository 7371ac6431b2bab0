#pragma once

#include <string>

namespace kvtgame {

// The sounds of one scene: they stop, pause and go on with it, and end when the manager is deleted.
class CGManagerSound
{
public:
    CGManagerSound() = default;
    ~CGManagerSound();
    CGManagerSound(const CGManagerSound&) = delete;
    CGManagerSound& operator=(const CGManagerSound&) = delete;

    // overlap false: not while it plays.
    void AddSound(const std::wstring& name, float volume, float delay, bool overlap);
    void UpdateSounds(); // once a frame; delays stand still while the scene does
    void StopSounds(float fade);
    void PauseSounds();
    void UnPauseSounds();
    void Clear();
};

}
