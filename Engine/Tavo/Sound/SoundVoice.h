#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace kvtgame {

class CSoundSamples;

// One sound on its way to the loudspeakers. It keeps 2 s of samples ahead of what is heard, so that a slow frame makes
// no gap. The sound system makes one for each copy that plays, and updates it once a frame.
class CSoundVoice
{
public:
    CSoundVoice(std::unique_ptr<CSoundSamples> samples, bool loop); // silent until Run
    ~CSoundVoice();
    CSoundVoice(const CSoundVoice&) = delete;
    CSoundVoice& operator=(const CSoundVoice&) = delete;

    void Close(); // for a change of the device: Open goes on from here with the next one, silent until Run
    void Open();
    void Update();
    void Run(bool run); // false holds it where it is
    void SetVolume(float volume);
    bool IsOver() const;   // heard to its end, or there was no room for it
    float GetTime() const; // seconds heard

private:
    static constexpr int BufferCount = 8;

    void TakeBack(); // buffers that were heard
    void Refill();
    size_t Fill(std::span<int16_t> samples);

    std::unique_ptr<CSoundSamples> Samples;
    std::array<uint32_t, BufferCount> Buffers{};
    std::vector<uint32_t> Free;
    uint32_t Source = 0; // 0: no room
    int64_t Heard = 0;   // pairs of samples in buffers that were taken back
    int64_t Waiting = 0; // and in those that were not
    bool Loop;
    bool Running = false;
    bool AtEnd = false; // of the samples
};

}
