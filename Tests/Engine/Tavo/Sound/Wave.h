#pragma once

#include <cmath>
#include <cstdint>
#include <string>

// The beginning of a sound file, before so many bytes of samples.
inline std::string WaveHeader(uint32_t size, int channels = 2, int rate = 44100)
{
    std::string file;
    const auto add = [&file](uint32_t number, int bytes) {
        for (int i = 0; i < bytes; ++i)
        {
            file += char(number >> (8 * i));
        }
    };
    file += "RIFF";
    add(36 + size, 4);
    file += "WAVEfmt ";
    add(16, 4);
    add(1, 2); // whole numbers
    add(channels, 2);
    add(rate, 4);
    add(rate * channels * 2, 4);
    add(channels * 2, 2);
    add(16, 2);
    file += "data";
    add(size, 4);
    return file;
}

// A sound file whose samples are all equal: every gap and every change of loudness shows.
inline std::string Wave(float seconds, float value, int channels = 2, int rate = 44100)
{
    const uint32_t size = uint32_t(std::lround(seconds * rate)) * channels * 2;
    std::string file = WaveHeader(size, channels, rate);
    const auto sample = uint16_t(int16_t(value * 32767));
    for (uint32_t i = 0; i < size / 2; ++i)
    {
        file += {char(sample), char(sample >> 8)};
    }
    return file;
}
