// The whole first chapter, with every pixel painted: a frame costs the game's own thread less than 6 ms, a scene opens
// in less than 0.2 s, no frame that can be seen takes more than 16.7 ms, and the program stays below 340 MB. Run it
// alone, since the memory is that of the process.

#include "Benches/FirstChapterWalk.h"
#include "GameState.h"
#include "Levels/BaseBack.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Speed/Speed.h"
#include "Support/TestFolder.h"

#include <algorithm>
#include <map>

#include <benchmark/benchmark.h>
#include <sys/resource.h>

namespace {

struct SStretch // times in milliseconds
{
    int Frames = 0;
    double Clock = 0, Thread = 0, Longest = 0;
};

class CFrameWatch
{
public:
    void OnFrame()
    {
        const SFrameTime time = Frame.Stop();
        SStretch& stretch = Stretches[NameStretch()];
        stretch.Frames++;
        stretch.Clock += time.Clock;
        stretch.Thread += time.Thread;
        stretch.Longest = std::max(stretch.Longest, time.Clock);
        const CBaseBack* view = g_pLogic->GetEpisod() ? GetView() : nullptr;
        LogFrame(std::string(NameStretch()) + " " + (view ? kvt::ToUtf8(view->GetName()) : ""), time);
        Frame.Start();
    }

    void Report(benchmark::State& state) const
    {
        for (const auto& [name, stretch] : Stretches)
        {
            state.counters[name + " frame"] = stretch.Clock / stretch.Frames;
            state.counters[name + " CPU"] = stretch.Thread / stretch.Frames;
            state.counters[name + " longest"] = stretch.Longest;
        }
    }

private:
    static const char* NameStretch()
    {
        const CBaseEpisod* episode = g_pLogic->GetEpisod();
        if (g_GameState != GameState::InGame)
        {
            return "menu";
        }
        return !episode ? "film" : episode->GetState() == CBaseEpisod::Playing ? "play" : "opening";
    }

    std::map<std::string, SStretch> Stretches;
    CFrameClock Frame;
};

void PlayFirstChapter(benchmark::State& state)
{
    const CTestFolder home;
    CGameBench game(home.Get(), {.Width = int(state.range(0)), .Height = int(state.range(1)), .Paints = true});
    game.Step(); // the first frame belongs to the start: nothing has moved before it
    CFrameWatch watch;
    game.AfterFrame = [&] { watch.OnFrame(); };
    for (auto _ : state)
    {
        if (!game.GoToGameAsNewPlayer() || !CFirstChapterWalk(game).GoToQuayStreet())
        {
            state.SkipWithError("The chapter cannot be played");
        }
    }
    watch.Report(state);
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    state.counters["MB"] = double(usage.ru_maxrss) / 1024;
}
BENCHMARK(PlayFirstChapter)->Args({1366, 768})->Args({1920, 1080})->Iterations(1)->Unit(benchmark::kSecond);

}
