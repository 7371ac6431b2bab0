#include "MainFiles/WinPC/GameApp.h"

#include "App/Source/WinPC/StartProblem.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/System.h"

#include <random>

#include <SDL_main.h>

int main(int, char*[]) // as SDL wants it: on Windows it calls this from a start of its own
{
    kvt::PrepareProcess();
    kvt::SeedRandom(std::random_device()());

    const std::filesystem::path folder = FindGameFolder();
    if (folder.empty())
    {
        ShowStartProblem(L"The Overdue Moon", L"Its data (DataUnpack/config.xml) must lie beside the program.");
        return 1;
    }
    CGameApp app(folder);
    return app.Run();
}
