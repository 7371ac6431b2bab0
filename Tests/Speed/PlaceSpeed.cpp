// Every scene and close-up of the game as it is built, at its first visit, on a screen of 1366 by 768. A scene opens
// within 200 ms, behind the black, and a close-up without a frame of more than 50 ms. Then a frame takes at most 8 ms
// on average, and 2 ms of the game's own thread. A row above a limit ends in "!".
//
//   PLACES=Back_3   only the scenes whose names begin so

#include "Benches/SceneInside.h"
#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Speed/Speed.h"
#include "Support/TestFolder.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>

namespace {

constexpr double SceneOpens = 200, CloseUpOpens = 50, MeanFrame = 8, MeanThread = 2; // ms

struct SFrames // in ms
{
    double Longest = 0, Mean = 0, Thread = 0;
};

class CTour
{
public:
    bool Begin(Str episode) { return BeginEpisode(Game, episode); }

    void VisitScene(CBaseLevel& level)
    {
        constexpr float untilLoaded = 0.7f; // seconds: half a one to black
        const SFrames opening = Measure(untilLoaded, [&] { g_pLogic->GetEpisod()->OpenLevel(level.GetName()); });
        Game.Run(1);
        CStoryPlayer(Game, EPace::Hurried).WaitForHerTurn();
        Report(level.GetName(), opening.Longest, SceneOpens);

        for (const auto& [name, region] : Inside(level).GetRegions())
        {
            const SBackAction open{.Operation = Op::Run, .Type = ActionType::Region, .par1 = name};
            Report(L"  " + name, Measure(1, [&] { Inside(level).ExecuteAction(open, RunType::Run, false); }).Longest,
                   CloseUpOpens);
            if (CBaseRegion* shown = level.GetCurrentRegion())
            {
                shown->SetCloseRequest(true);
            }
            Game.Run(1);
        }
    }

    int Slow = 0;

private:
    SFrames Measure(
        float seconds, const std::function<void()>& first = [] {})
    {
        const int count = int(seconds / CGameBench::FrameTime);
        SFrames frames;
        for (int frame = 0; frame < count; ++frame)
        {
            const CFrameClock frameClock;
            if (frame == 0)
            {
                first();
            }
            Game.Step();
            const SFrameTime time = frameClock.Stop();
            frames.Longest = std::max(frames.Longest, time.Clock);
            frames.Mean += time.Clock / count;
            frames.Thread += time.Thread / count;
        }
        return frames;
    }

    void Report(Str place, double opens, double limit)
    {
        const SFrames play = Measure(1);
        const bool slow = opens > limit || play.Mean > MeanFrame || play.Thread > MeanThread;
        Slow += slow;
        std::printf("%-32s opens %4.0f   frame %4.1f   thread %4.1f   longest %3.0f%s\n", kvt::ToUtf8(place).c_str(),
                    opens, play.Mean, play.Thread, play.Longest, slow ? "  !" : "");
        std::fflush(stdout);
    }

    CTestFolder Home;
    CGameBench Game{Home.Get(), {.Width = 1366, .Height = 768, .Paints = true}};
};

void Places(benchmark::State& state, const wchar_t* episode)
{
    const std::wstring wanted = kvt::FromUtf8(std::getenv("PLACES") ? std::getenv("PLACES") : "");
    CTour tour;
    if (!tour.Begin(episode))
    {
        return state.SkipWithError("The episode does not begin");
    }
    for (auto _ : state)
    {
        for (CBaseLevel* level : g_pLogic->GetEpisod()->GetLevels())
        {
            if (level->GetName().starts_with(wanted))
            {
                tour.VisitScene(*level);
            }
        }
    }
    state.counters["above a limit"] = tour.Slow;
}
BENCHMARK_CAPTURE(Places, Story, L"0")->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(Places, Bonus, L"1")->Iterations(1)->Unit(benchmark::kSecond);

}
