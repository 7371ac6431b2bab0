#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace kvtgame {

// Reads a sound or a film file from its start to its end: samples for the sound system, pictures for films. Whoever
// opens one asks for the next piece until there is none; a damaged or cut file simply ends early.
class CMediaReader
{
public:
    static constexpr int Rate = 44100; // stereo samples a second, whatever the file has

    CMediaReader();
    ~CMediaReader();

    // False, and one entry in the log of sounds or films: there is no such file, or nothing in it can be played.
    bool OpenSound(const std::wstring& file);
    bool OpenFilm(const std::wstring& file);
    bool Rewind(); // false: it cannot be read again

    float GetLength() const; // seconds, as the file says; 0 when it does not

    // Fills with left and right in turn. How many numbers were written; fewer than asked for: the sound has ended.
    size_t ReadSamples(std::span<int16_t> samples);

    // Goes on to the next picture without working out its colours, so that late ones cost less.
    bool NextPicture();
    double GetPictureTime() const; // seconds from the start of the film
    int GetWidth() const;
    int GetHeight() const;
    bool GetPicture(std::vector<uint32_t>& argb); // rows from the top, opaque; false: it cannot be shown

private:
    struct SFile;

    bool Open(const std::wstring& file, bool film);

    std::unique_ptr<SFile> File;
    std::wstring Name;
};

}
