#include "DrawFilm/FilmFile.h"
#include "DrawFilm/FilmPainter.h"
#include "Support/Problems.h"

#include <algorithm>
#include <cstdlib>

#include <malloc.h>

namespace fs = std::filesystem;

using Files = std::vector<std::unique_ptr<CFilmFile>>;

static Files OpenFiles(const CFilm& film, const fs::path& output, const std::string& name)
{
    Files files;
    const auto add = [&](const std::string& ending, const std::string& filter) {
        files.push_back(std::make_unique<CFilmFile>(film, output / (name + ending), filter));
    };
    add(".ogv", "null");
    if (film.HasAlpha())
        add("_alpha.ogv", "alphaextract");
    if (const auto& small = film.GetSmallSize())
        add("_small.ogv", "scale=" + std::to_string(small->Width) + ':' + std::to_string(small->Height));
    return files;
}

static void WriteFrames(const CFilm& film, CFilmPainter& painter, const Files& files)
{
    for (int frame = 0; frame < film.GetFrameCount(); ++frame)
    {
        const std::span<const std::byte> pixels = painter.Draw(frame);
        const auto write = [&](const auto& file) { return file->Write(pixels); };
        if (pixels.empty() || !std::ranges::all_of(files, write))
            return; // a file that takes no more tells why when it is finished
    }
}

int main(int count, char** arguments)
{
    if (count != 3)
    {
        std::cerr << "Turns a drawing with a group film into films.\n"
                     "Usage: DrawFilm <drawing.svg> <output folder>\n";
        return 2;
    }
    // Filters take and free large pictures all the time; the system's memory must not come and go with them.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    setenv("RAYON_NUM_THREADS", "1", 0); // librsvg's own threads: each shot has a process already

    const fs::path file = arguments[1], output = arguments[2];
    const std::string name = file.stem();
    const auto removeFilms = [&] {
        std::error_code ignored;
        for (const char* ending : {".ogv", "_alpha.ogv", "_small.ogv"})
            fs::remove(output / (name + ending), ignored);
    };
    std::error_code error;
    fs::create_directories(output, error);
    removeFilms();

    CProblems problems(file);
    CFilm film(file, problems);
    if (!problems.Any())
    {
        CFilmPainter painter(film, problems); // before the files, or its processes would keep them open
        const Files files = OpenFiles(film, output, name);
        WriteFrames(film, painter, files);
        for (const auto& filmFile : files)
            if (const std::string problem = filmFile->Finish(); !problem.empty())
                problems.Add(problem);
    }
    if (!problems.Any())
        return 0;
    removeFilms();
    return 1;
}
