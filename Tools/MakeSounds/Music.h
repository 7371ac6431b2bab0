#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <vector>

// Music is written as notes (ABC notation) and played on sampled instruments. Between the steps it is a file of
// bare samples: floats, left and right in turn, at the game's rate.
using Samples = std::vector<float>;
constexpr int GameRate = 44100; // frames a second: what need not be converted in the game loops without a seam

// Plays the notes into a file of bare samples. Empty, or what went wrong.
std::string PlayNotes(const std::filesystem::path& notes, const std::filesystem::path& played);

Samples ReadSamples(const std::filesystem::path& file);
void WriteSamples(const std::filesystem::path& file, std::span<const float> samples);

// Cuts one round of a loop. What still rings after its end is laid over its beginning, as it would be when played on.
Samples FoldIntoLoop(std::span<const float> samples, double seconds);
// Brings a piece to the loudness that all pieces have. Empty, or why that cannot be done.
std::string MakeEquallyLoud(Samples& samples);
