// What a save costs in its frame, late in the game: far less than the frame's 16 ms, the disk included.

#include "Players/BasePlayers.h"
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
