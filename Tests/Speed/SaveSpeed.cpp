// What saving costs late in the game: in a frame far less than its 16 ms. The disk is waited for only in the menus.

#include "Players/PlayerSaver.h"
#include "Support/TestFolder.h"

#include <benchmark/benchmark.h>

namespace {

// Story and bonus chapter played to their ends: 130 scenes with 20 zones and 40 changed objects each.
SInfoPlayer MakeVeteran()
{
    constexpr int sceneCount = 130, zoneCount = 20, objectCount = 40;
    SInfoPlayer player{.Name = L"Anna"};
    for (int scene = 0; scene < sceneCount; ++scene)
    {
        player.ProgressIndex = scene % 4 == 0;
        SLogicSave& logic = player.GetCurrentProgress().LogicSave;
        const std::wstring sceneName = kvt::Format(L"Back_%d.xml", scene);
        for (int i = 0; i < objectCount; ++i)
        {
            const std::wstring name = kvt::Format(L"Veshch_%d_%d", scene, i % zoneCount);
            logic.SetLogicValue(L"find", name, 3);
            logic.Refs[sceneName + L"||del_find_" + name] = 0;
            player.SetBackInt(sceneName, kvt::Format(L"S_Veshch_%d", i), L"TF_" + name, i);
        }
    }
    return player;
}

void SavePlayer(benchmark::State& state)
{
    const CTestFolder folder("Speed");
    const SInfoPlayer player = MakeVeteran();
    CBasePlayers players(folder.Get());
    for (auto _ : state)
    {
        players.SetInfoPlayer(player);
    }
    state.counters["bytes"] = double(folder.Read("anna.dat").size());
}
BENCHMARK(SavePlayer)->Unit(benchmark::kMillisecond)->UseRealTime();

// The frame in which the saver looks at the record; with a gain it also takes it and starts the writing.
void SaverFrame(benchmark::State& state, int gain)
{
    const CTestFolder folder("Speed");
    CBasePlayers players(folder.Get());
    CPlayerSaver saver(players, [] {});
    TempPlayer = MakeVeteran();
    for (auto _ : state)
    {
        TempPlayer.MapOpenCount += gain;
        saver.Update(CPlayerSaver::WriteEvery);
        state.PauseTiming();
        players.FinishWriting();
        state.ResumeTiming();
    }
    TempPlayer = {};
}
BENCHMARK_CAPTURE(SaverFrame, Looks, 0)->Iterations(100)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SaverFrame, Writes, 1)->Iterations(100)->Unit(benchmark::kMillisecond);

void LoadSevenPlayers(benchmark::State& state)
{
    constexpr int copies = 3;
    const CTestFolder folder("Speed");
    SInfoPlayer player = MakeVeteran();
    CBasePlayers players(folder.Get());
    for (int i = 0; i < copies * CBasePlayers::MaxPlayers; ++i)
    {
        player.Name = std::to_wstring(i / copies);
        players.SetInfoPlayer(player);
    }
    for (auto _ : state)
    {
        players.Load();
    }
}
BENCHMARK(LoadSevenPlayers)->Unit(benchmark::kMillisecond)->UseRealTime();

}
