// No hitch in the game as it is built: a scene opens in less than 0.3 s, behind the black, and from then on no frame
// takes more than 50 ms, not even that in which a close-up opens. The times are those of the longest frame.

#include "Benches/GameBench.h"
#include "Benches/SceneInside.h"
#include "GameState.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Speed/Speed.h"
#include "Support/TestFolder.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <chrono>

namespace {

using Milliseconds = std::chrono::duration<double, std::milli>;

class CVisit
{
public:
    explicit CVisit(benchmark::State& state) : State(state)
    {
        TempPlayer.Name = L"Ibby";
        TempPlayer.DifficultyMode = 0;
        TempPlayer.GetCurrentProgress().StepName = L"Step_002"; // behind the film
        g_NextGameState = GameState::InGame;
        Game.Picture(); // enters it
        Game.WaitFor([] { return g_pLogic->GetEpisod() && g_pLogic->GetEpisod()->GetState() == CBaseEpisod::Playing; });
    }

    // Two columns: by the clock, and the share of the game's own thread.
    void Measure(const std::string& name, float seconds, const std::function<void()>& first = {})
    {
        for (int frame = 0; frame < int(seconds / CGameBench::FrameTime); ++frame)
        {
            const auto start = std::chrono::steady_clock::now();
            const double threadStart = GetThreadMilliseconds();
            if (frame == 0 && first)
            {
                first();
            }
            Game.Step();
            glFinish();
            KeepLongest(name, std::chrono::steady_clock::now() - start);
            KeepLongest(name + " CPU", Milliseconds(GetThreadMilliseconds() - threadStart));
        }
    }

private:
    void KeepLongest(const std::string& name, Milliseconds time)
    {
        State.counters[name] = std::max(double(State.counters[name]), time.count());
    }

    benchmark::State& State;
    CTestFolder Home;
    CGameBench Game{Home.Get(), {.Width = 1366, .Height = 768, .Paints = true}};
};

void Visit(benchmark::State& state, const wchar_t* scene)
{
    constexpr float untilLoaded = 0.6f; // seconds: half a one to black
    CVisit visit(state);
    CBaseEpisod& episode = *g_pLogic->GetEpisod();
    for (auto _ : state)
    {
        visit.Measure("opening", untilLoaded, [&] { episode.OpenLevel(scene); });
        visit.Measure("scene", 2);
        CBaseLevel& level = *episode.GetLevel();
        for (const auto& [name, region] : Inside(level).GetRegions())
        {
            const SBackAction open{.Operation = Op::Run, .Type = ActionType::Region, .par1 = name};
            visit.Measure("close-up", 1, [&] { Inside(level).ExecuteAction(open, RunType::Run, 0); });
            visit.Measure("close-up", 1, [&] { level.GetCurrentRegion()->SetCloseRequest(true); });
        }
    }
}
BENCHMARK_CAPTURE(Visit, Back_1, L"Back_1.xml")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(Visit, Back_2, L"Back_2.xml")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(Visit, Back_3, L"Back_3.xml")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(Visit, Back_3_Hog, L"Back_3_Hog.xml")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(Visit, Back_4, L"Back_4.xml")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(Visit, Back_4_MG, L"Back_4_MG.xml")->Iterations(1)->Unit(benchmark::kSecond);

}
