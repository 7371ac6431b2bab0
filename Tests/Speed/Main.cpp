#include "Tavo/Core/System.h"

#include <cstdlib>

#include <benchmark/benchmark.h>

// Run by hand on a quiet machine, in an optimised build: ninja Speed. The column "CPU" is the time of the game's own
// thread; those of Mesa's software renderer stand for the graphics card.
int main(int argc, char** argv)
{
    kvt::PrepareProcess();
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);

    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv))
    {
        return 1;
    }
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
