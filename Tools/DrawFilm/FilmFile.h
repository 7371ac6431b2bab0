#pragma once

#include "DrawFilm/Film.h"
#include "Support/ChildProcess.h"

#include <memory>

// A Theora film in the making: takes the frames of a drawn film and hands them to ffmpeg. Compressing takes far
// longer than drawing and uses one core only, so parts of the film are compressed side by side and joined at the end.
class CFilmFile
{
public:
    // `filter` is ffmpeg's: what becomes of each frame before it is compressed.
    CFilmFile(const CFilm& film, const std::filesystem::path& file, const std::string& filter);
    ~CFilmFile();
    CFilmFile(const CFilmFile&) = delete;
    CFilmFile& operator=(const CFilmFile&) = delete;

    static int GetPartLength(const CFilm& film); // in frames

    bool Write(int frame, std::span<const std::byte> pixels); // those of one part in their order
    std::string Finish();                                     // empty, or what went wrong

private:
    std::string Join() const;

    std::filesystem::path File, Folder; // the folder holds the parts
    int PartLength;
    std::vector<std::unique_ptr<CChildProcess>> Parts;
};
