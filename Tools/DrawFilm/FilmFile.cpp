#include "DrawFilm/FilmFile.h"

#include "Support/Numbers.h"

namespace {
std::vector<std::string> GetArguments(const CFilm& film, const std::filesystem::path& file, const std::string& filter)
{
    const auto [width, height] = film.GetSize();
    return {"ffmpeg",
            "-v",
            "error",
            "-f",
            "rawvideo",
            "-pixel_format",
            "bgra",
            "-video_size",
            std::to_string(width) + 'x' + std::to_string(height),
            "-framerate",
            WriteNumber(film.GetRate()),
            "-i",
            "pipe:0",
            "-vf",
            filter + ",format=yuv420p",
            "-codec:v",
            "libtheora",
            "-qscale:v",
            "7",
            "-y",
            "file:" + file.string()};
}
}

CFilmFile::CFilmFile(const CFilm& film, const std::filesystem::path& file, const std::string& filter)
    : File(file), Encoder(GetArguments(film, file, filter), CChildProcess::EInput::Written)
{}

std::string CFilmFile::Finish()
{
    if (Encoder.Finish())
        return {};
    return Encoder.GetMessages().empty() ? "ffmpeg failed" : Encoder.GetMessages();
}
