#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

namespace kvtgame {

class CMediaReader;

// The samples of one playing sound, from the first to the last: out of the store, or straight from the file.
class CSoundSamples
{
public:
    using Kept = std::shared_ptr<const std::vector<int16_t>>;

    explicit CSoundSamples(Kept samples);
    explicit CSoundSamples(std::unique_ptr<CMediaReader> file);
    ~CSoundSamples();

    size_t Read(std::span<int16_t> samples); // how many; fewer than asked for: the end
    bool Rewind();
    size_t GoBack(size_t count); // by how many: a file goes on where it is

private:
    Kept Samples;
    size_t Place = 0;
    std::unique_ptr<CMediaReader> File;
};

// Keeps the samples of short sounds, so that a click is decoded once. Those that were not heard for the longest time
// make room for new ones.
class CSoundStore
{
public:
    std::unique_ptr<CSoundSamples> Open(const std::wstring& file); // null: there is nothing to play in it

private:
    struct SEntry
    {
        CSoundSamples::Kept Samples;
        uint64_t LastUse;
    };

    CSoundSamples::Kept Keep(const std::wstring& file, CMediaReader& reader);
    void MakeRoom(size_t count);

    std::unordered_map<std::wstring, SEntry> Entries;
    size_t Size = 0; // samples in all
    uint64_t Uses = 0;
};

}
