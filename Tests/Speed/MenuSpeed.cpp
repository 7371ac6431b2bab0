// The built game's first screens: the title within 2 s of the start, and from there to the play menu no frame of the
// game's own thread over 16 ms. The bench sends every draw but paints no pixels.

#include "Benches/GameBench.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Speed/Speed.h"
#include "Support/TestFolder.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <algorithm>
#include <optional>

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

namespace {

const CGameBench::SOptions FullHd{.Width = 1920, .Height = 1080};

double LongestFrame(CGameBench& game, float seconds)
{
    double longest = 0;
    for (; seconds > 0; seconds -= CGameBench::FrameTime)
    {
        const CFrameClock frame;
        game.Step();
        longest = std::max(longest, frame.Stop().Thread);
    }
    return longest;
}

void Tap()
{
    CGlobalMouseGetInstance2()->Feed(0, true);
    CGlobalMouseGetInstance2()->Feed(0, false);
}

void StartToTitle(benchmark::State& state)
{
    const CTestFolder home;
    for (auto _ : state)
    {
        std::optional<CGameBench> game(std::in_place, home.Get(), FullHd);
        game->Step();
        glFinish();
        state.PauseTiming();
        game.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond)->Iterations(3);

void MainMenuFrame(benchmark::State& state)
{
    const CTestFolder home;
    CGameBench game(home.Get(), FullHd);
    game.GoToMainMenu();
    for (int second = 0; second < 6; ++second)
    {
        game.Step(1); // until all particles are out
    }
    const size_t taken = CountAllocations();
    for (auto _ : state)
    {
        game.Step();
        glFinish();
    }
    ReportAllocations(state, taken);
}
BENCHMARK(MainMenuFrame)->Unit(benchmark::kMillisecond)->Iterations(200);

// The columns are the longest frame of each stretch, in milliseconds.
void WayToPlayMenu(benchmark::State& state)
{
    const CTestFolder home;
    CGameBench game(home.Get(), FullHd);
    g_pNoSoundMenu->SetVisible(false);
    for (auto _ : state)
    {
        state.counters["title"] = LongestFrame(game, 1); // here the driver makes its shaders for light
        Tap();
        state.counters["intro"] = LongestFrame(game, 1);
        Tap();
        state.counters["menu"] = LongestFrame(game, 2.5f); // with the logo's first glint
        g_pPlayMenu->Open(CPlayMenu::Main);
        state.counters["play"] = LongestFrame(game, 1);
    }
}
BENCHMARK(WayToPlayMenu)->Unit(benchmark::kMillisecond)->Iterations(1);

}
