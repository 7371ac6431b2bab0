#pragma once

#include "Support/TestFolder.h"

#include <cstdlib>
#include <stdexcept>
#include <string>

// A film file of grey pictures, 64 by 48, ten a second: `grey` gives 0 to 255 for a picture and an x in it.
template <class F> std::string TestFilm(int count, F grey)
{
    constexpr int Width = 64, Height = 48;
    std::string pictures;
    for (int i = 0; i < Width * Height * count; ++i)
    {
        pictures += char(grey(i / (Width * Height), i % Width));
    }
    const CTestFolder folder;
    folder.Write("pictures", pictures);
    const std::string path = folder.Get().string();
    const std::string command = "ffmpeg -v error -f rawvideo -pix_fmt gray -s 64x48 -r 10 -i " + path +
                                "/pictures -c:v libtheora -q:v 10 " + path + "/film.ogv";
    if (std::system(command.c_str()) != 0)
    {
        throw std::runtime_error("ffmpeg makes no film");
    }
    return folder.Read("film.ogv");
}
