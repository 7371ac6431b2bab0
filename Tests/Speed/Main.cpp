#include <clocale>
#include <cstdlib>

#include <benchmark/benchmark.h>
#include <malloc.h>

// Run by hand on a quiet machine, in an optimised build: ninja Speed. The column "CPU" is the time of the game's own
// thread; those of Mesa's software renderer stand for the graphics card.
int main(int argc, char** argv)
{
    setlocale(LC_CTYPE, "C.UTF-8");
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    // As in the game: the software renderer returns large blocks to the system after every draw otherwise.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_ARENA_MAX, 1);

    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv))
    {
        return 1;
    }
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
