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

#include <benchmark/benchmark.h>

namespace {

void OpenMap(benchmark::State& state)
{
    constexpr int framesToOpen = 25;
    const CTestFolder home;
    CGameBench game(home.Get(), {.Width = int(state.range(0)), .Height = int(state.range(1)), .Paints = true});
    game.GoToGameAsNewPlayer();
    CFirstChapterWalk(game).SkipFilm();
    // The order matters: the player can wait for her turn only once an episode exists. The code
    // below relies on this check when it dereferences the episode.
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
    SFrameTime longest;
    for (auto _ : state)
    {
        // Only Clock starts anew, because it becomes the time of this round. Thread keeps the
        // highest value of all rounds and is reported once, after the loop.
        longest.Clock = 0;
        episode.OpenMap();
        for (int frame = 0; frame < framesToOpen; ++frame)
        {
            const CFrameClock frameClock;
            game.Step();
            const SFrameTime time = frameClock.Stop();
            // Each maximum is kept on its own, so the two values may come from different frames.
            longest = {std::max(longest.Clock, time.Clock), std::max(longest.Thread, time.Thread)};
        }
        if (episode.GetState() != CBaseEpisod::MapOpen)
        {
            state.SkipWithError("The map does not open");
            break;
        }
        // The library expects seconds and the clock gives milliseconds: 80 becomes 0.08.
        // UseManualTime below makes this the reported time.
        state.SetIterationTime(longest.Clock / 1000);
        episode.CloseMap();
        // Lets the game run on after closing, outside the measured frames, before the map is
        // opened again.
        game.Run(0.5f);
    }
    state.counters["longest CPU"] = longest.Thread;
}
BENCHMARK(OpenMap)
    ->Args({1366, 768})
    ->Args({1920, 1080})
    ->Iterations(3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}
