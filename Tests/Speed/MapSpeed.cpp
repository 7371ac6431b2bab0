// The map opens within 100 ms: that is its longest frame from the click until it stands, with every pixel painted,
// every place of the story listed and every scene asked for its work.

#include "Benches/FirstChapterWalk.h"
#include "Interface/Windows/Map.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Speed/Speed.h"
#include "Support/TestFolder.h"

#include <algorithm>
#include <chrono>

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

namespace {

void OpenMap(benchmark::State& state)
{
    constexpr int framesToOpen = 25;
    using Clock = std::chrono::steady_clock;
    const CTestFolder home;
    CGameBench game(home.Get(), {.Width = int(state.range(0)), .Height = int(state.range(1)), .Paints = true});
    game.GoToGameAsNewPlayer();
    CFirstChapterWalk(game).SkipFilm();
    if (!game.WaitFor([] { return g_pLogic->GetEpisod() != nullptr; }) ||
        !CStoryPlayer(game, EPace::Patient).WaitForHerTurn())
    {
        state.SkipWithError("The story does not begin");
        return;
    }
    for (const SMapLocation& location : g_pMap->GetTable().GetLocations())
    {
        TempPlayer.AddMapLocationState(location.Name, SMapLocation::Active);
    }

    CBaseEpisod& episode = *g_pLogic->GetEpisod();
    double longestThread = 0;
    for (auto _ : state)
    {
        std::chrono::duration<double> longest{};
        episode.OpenMap();
        for (int frame = 0; frame < framesToOpen; ++frame)
        {
            const Clock::time_point start = Clock::now();
            const double thread = GetThreadMilliseconds();
            game.Step();
            glFinish();
            longest = std::max<std::chrono::duration<double>>(longest, Clock::now() - start);
            longestThread = std::max(longestThread, GetThreadMilliseconds() - thread);
        }
        if (episode.GetState() != CBaseEpisod::MapOpen)
        {
            state.SkipWithError("The map does not open");
            break;
        }
        state.SetIterationTime(longest.count());
        episode.CloseMap();
        game.Run(0.5f);
    }
    state.counters["longest CPU"] = longestThread;
}
BENCHMARK(OpenMap)
    ->Args({1366, 768})
    ->Args({1920, 1080})
    ->Iterations(3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}
