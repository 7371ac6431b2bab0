#include "MainFiles/WinPC/GameApp.h"

#include "Tavo/Core/Random.h"

#include <clocale>
#include <cstdio>
#include <random>

#include <malloc.h>

int main()
{
    setlocale(LC_CTYPE, "C.UTF-8"); // comparing without case needs it
    // The software renderer gives large blocks back to the system after every draw otherwise, and needs ten times as
    // long for each change of picture.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_ARENA_MAX, 1); // else each thread that unpacks pictures keeps its own heap, and their size with it
    kvt::SeedRandom(std::random_device()());

    const std::filesystem::path folder = FindGameFolder();
    if (folder.empty())
    {
        std::fputs("The game cannot start. Its data (DataUnpack/config.xml) must lie beside the program.\n", stderr);
        return 1;
    }
    CGameApp app(folder);
    return app.Run();
}
