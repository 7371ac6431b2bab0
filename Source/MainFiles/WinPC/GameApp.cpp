#include "MainFiles/WinPC/GameApp.h"

#include "Tavo/Core/Process.h"
#include "Tavo/Core/Random.h"

#include <cstdio>
#include <random>

int main()
{
    kvt::PrepareProcess();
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
