#pragma once

#include "DrawFilm/Film.h"
#include "Support/ChildProcess.h"

// A film in the making: takes the frames of a drawn film and hands them to ffmpeg, which makes VP8 in an Ogg file of
// them.
class CFilmFile
{
public:
    // `filter` is ffmpeg's: what becomes of each frame before it is compressed.
    CFilmFile(const CFilm& film, const std::filesystem::path& file, const std::string& filter);

    bool Write(std::span<const std::byte> frame) { return Ffmpeg.Write(frame); }
    std::string Finish(); // empty, or what went wrong

private:
    CChildProcess Ffmpeg;
};
