#include "DrawFilm/FilmFile.h"

#include "Support/Numbers.h"

namespace {
// At most a third of a megabyte for a second of film; one whose view hardly moves takes much less.
// One thread: several wait for each other by spinning, and on a busy machine take thirty times as long.
constexpr auto Compression = "-codec:v libvpx -deadline good -cpu-used 5 -crf 10 -b:v 2500k -threads 1";

// Traces of the shot before would stay for a moment after a fade, were its end not compressed as a whole picture.
std::string ListWholePictures(const CFilm& film)
{
    std::string times = "0";
    for (const SShot& shot : film.GetShots())
        if (shot.FadeIn > 0)
            times += ',' + WriteNumber(shot.Start + shot.FadeIn);
    return times;
}

std::vector<std::string> GetCommand(const CFilm& film, const std::filesystem::path& file, const std::string& filter)
{
    const std::string size = std::to_string(film.GetSize().Width) + 'x' + std::to_string(film.GetSize().Height);
    std::vector<std::string> arguments =
        SplitWords("ffmpeg -v error -f rawvideo -pixel_format bgra -video_size " + size + " -framerate " +
                   WriteNumber(film.GetRate()) + " -i pipe:0 -filter:v " + filter + ",format=yuv420p " + Compression +
                   " -force_key_frames " + ListWholePictures(film));
    arguments.push_back("file:" + file.string());
    return arguments;
}
}

CFilmFile::CFilmFile(const CFilm& film, const std::filesystem::path& file, const std::string& filter)
    : Ffmpeg(GetCommand(film, file, filter), CChildProcess::EInput::Written)
{}

std::string CFilmFile::Finish()
{
    if (Ffmpeg.Finish())
        return {};
    return Ffmpeg.GetMessages().empty() ? "ffmpeg failed" : Ffmpeg.GetMessages();
}
