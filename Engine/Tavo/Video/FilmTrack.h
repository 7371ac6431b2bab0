#pragma once

#include "Tavo/Sound/MediaReader.h"

#include <cstdint>
#include <string>
#include <vector>

namespace kvtgame {

// The pictures of one film file, and which of them is due. A film with alpha has two tracks, which change their
// pictures independently: a picture that stands still for a second is in the file only once.
class CFilmTrack
{
public:
    bool Open(const std::wstring& file);
    bool Rewind(); // false: it can no longer be read

    bool Advance(double time); // true: GetPixels has changed
    bool IsOver(double time) const;

    const std::vector<uint32_t>& GetPixels() const { return Pixels; } // 0xAARRGGBB, rows from the top
    int GetWidth() const { return Reader.GetWidth(); }
    int GetHeight() const { return Reader.GetHeight(); }

private:
    bool Decode();

    static constexpr double LongestStep = 0.1;

    CMediaReader Reader;
    std::vector<uint32_t> Pixels;
    double Step = LongestStep; // seconds from one picture to the next
    bool Decoded = false;      // a picture waits for its time
    bool AtEnd = false;
    bool Begun = false;
};

}
