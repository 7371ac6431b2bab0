#include "DrawFilm/FilmFile.h"

#include "Support/Numbers.h"

namespace {
// At most a third of a megabyte for a second of film; one whose view hardly moves takes much less.
// One thread: several wait for each other by spinning, and on a busy machine take thirty times as long.
constexpr auto Compression = "-codec:v libvpx -deadline good -cpu-used 5 -crf 10 -b:v 2500k -threads 1";

std::vector<std::string> GetCommand(const CFilm& film, const std::filesystem::path& file, const std::string& filter)
{
    const std::string size = std::to_string(film.GetSize().Width) + 'x' + std::to_string(film.GetSize().Height);
    std::vector<std::string> arguments =
        SplitWords("ffmpeg -v error -f rawvideo -pixel_format bgra -video_size " + size + " -framerate " +
                   WriteNumber(film.GetRate()) + " -i pipe:0 -filter:v " + filter + ",format=yuv420p " + Compression);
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
