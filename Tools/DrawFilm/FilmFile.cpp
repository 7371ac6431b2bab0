#include "DrawFilm/FilmFile.h"

#include "Support/Numbers.h"

#include <algorithm>
#include <fstream>
#include <thread>

namespace {
std::string FinishProcess(CChildProcess& ffmpeg)
{
    if (ffmpeg.Finish())
        return {};
    return ffmpeg.GetMessages().empty() ? "ffmpeg failed" : ffmpeg.GetMessages();
}
}

int CFilmFile::GetPartLength(const CFilm& film)
{
    constexpr int shortest = 25;
    const int cores = std::max(std::thread::hardware_concurrency(), 1u); // 0: not known
    return std::max((film.GetFrameCount() + cores - 1) / cores, shortest);
}

CFilmFile::CFilmFile(const CFilm& film, const std::filesystem::path& file, const std::string& filter)
    : File(file), Folder(file.string() + ".parts"), PartLength(GetPartLength(film))
{
    std::error_code ignored; // ffmpeg tells when it cannot write there
    std::filesystem::create_directories(Folder, ignored);

    const std::string size = std::to_string(film.GetSize().Width) + 'x' + std::to_string(film.GetSize().Height);
    const std::string command = "ffmpeg -v error -f rawvideo -pixel_format bgra -video_size " + size + " -framerate " +
                                WriteNumber(film.GetRate()) + " -i pipe:0 -filter:v " + filter +
                                ",format=yuv420p -codec:v libtheora -qscale:v 7";
    for (int frame = 0; frame < film.GetFrameCount(); frame += PartLength)
    {
        std::vector<std::string> arguments = SplitWords(command);
        arguments.push_back("file:" + (Folder / (std::to_string(Parts.size()) + ".ogv")).string());
        Parts.push_back(std::make_unique<CChildProcess>(arguments, CChildProcess::EInput::Written));
    }
}

CFilmFile::~CFilmFile()
{
    Parts.clear();
    std::error_code ignored;
    std::filesystem::remove_all(Folder, ignored);
}

bool CFilmFile::Write(int frame, std::span<const std::byte> pixels)
{
    return Parts[frame / PartLength]->Write(pixels);
}

std::string CFilmFile::Finish()
{
    for (const auto& part : Parts)
        if (std::string problem = FinishProcess(*part); !problem.empty())
            return problem;
    return Join();
}

std::string CFilmFile::Join() const
{
    std::ofstream list(Folder / "list");
    list << "ffconcat version 1.0\n";
    for (std::size_t i = 0; i < Parts.size(); ++i)
        list << "file " << i << ".ogv\n";
    list.close();

    CChildProcess ffmpeg({"ffmpeg", "-v", "error", "-f", "concat", "-i", "file:" + (Folder / "list").string(), "-codec",
                          "copy", "-y", "file:" + File.string()});
    return FinishProcess(ffmpeg);
}
