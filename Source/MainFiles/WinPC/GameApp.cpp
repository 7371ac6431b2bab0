#include "MainFiles/WinPC/GameApp.h"

#include "App/Source/WinPC/StartProblem.h"
#include "Tavo/Core/Process.h"
#include "Tavo/Core/Random.h"

#include <random>

int main()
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
