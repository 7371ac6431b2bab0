#pragma once

#include "Benches/GameBench.h"

#include <fstream>

// What a player would hear of the game as long as this lives, mixed frame by frame: a WAV file. Beside it, in
// <file>.txt, stands ten times a second what sounds, how loud and in which place. `Tests/Visit/hear` measures both.
class CSoundRecording
{
public:
    CSoundRecording(CGameBench& game, const std::filesystem::path& file);
    ~CSoundRecording();
    CSoundRecording(const CSoundRecording&) = delete;
    CSoundRecording& operator=(const CSoundRecording&) = delete;

private:
    void AddFrame();
    void ListSounds();

    CGameBench& Game;
    std::ofstream Sound, List;
    uint32_t Size = 0;                   // bytes
    const double Start = Game.GetTime(); // seconds
    double Time = 0, NextList = 0;       // since then
};
