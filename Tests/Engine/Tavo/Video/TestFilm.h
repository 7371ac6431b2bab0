#pragma once

#include "Support/TestFolder.h"

#include <cstdlib>
#include <stdexcept>
#include <string>

// A film file of grey pictures, 48 high, ten a second: `grey` gives 0 to 255 for a picture and an x in it.
template <class F> std::string TestFilm(int count, F grey, int width = 64)
{
    constexpr int Height = 48;
    std::string pictures;
    for (int i = 0; i < width * Height * count; ++i)
    {
        pictures += char(grey(i / (width * Height), i % width));
    }
    const CTestFolder folder;
    folder.Write("pictures", pictures);
    const std::string path = folder.Get().string();
    const std::string command =
        "ffmpeg -v error -f rawvideo -pix_fmt gray -s " + std::to_string(width) + "x48 -r 10 -i " + path +
        "/pictures -pix_fmt yuv420p -c:v libvpx -crf 4 -qmin 0 -b:v 2M -threads 1 " + path + "/film.ogv";
    if (std::system(command.c_str()) != 0)
    {
        throw std::runtime_error("ffmpeg makes no film");
    }
    return folder.Read("film.ogv");
}
