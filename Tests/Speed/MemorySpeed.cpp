// A whole story in one sitting: after 110 different scenes the program holds less than 340 MB.

#include "Benches/GameBench.h"
#include "Benches/StoryFolder.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/BuiltGame.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <fstream>
#include <regex>
#include <sstream>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

// Copy_0 is opened by the episode itself, and the loop in WalkThroughScenes opens 1 to 109.
constexpr int SceneCount = 110;
constexpr double MostMegabytes = 340;

std::string GetSceneName(int number)
{
    return "Copy_" + std::to_string(number);
}

// Copies of the Lending Hall that share no file name, so that no picture is found in memory again.
void WriteStory(const CStoryFolder& data)
{
    std::string levels, backs;
    for (int number = 0; number < SceneCount; number++)
    {
        const std::string name = GetSceneName(number);
        // The lookahead demands a dot or _anim after the name but leaves it in place. Back_2.xml
        // becomes Copy_7.xml, while Back_20.xml stays unchanged and is thereby left out of the
        // copies.
        const std::regex original("Back_2(?=\\.|_anim)");
        for (const fs::directory_entry& file : fs::directory_iterator(BuiltGameFolder() / "Data/Level"))
        {
            const std::string from = file.path().filename(), to = std::regex_replace(from, original, name);
            if (to != from && file.path().extension() == ".png")
            {
                // A link gives the picture a new name without copying its data 110 times.
                fs::create_symlink(file.path(), data.Get() / "Data/Level" / to);
            }
            else if (to != from)
            {
                // The other files are copied as text with the name replaced inside too, so that
                // each copy refers to its own pictures.
                std::stringstream text;
                text << std::ifstream(file.path()).rdbuf();
                data.Write("Data/Level/" + to, std::regex_replace(text.str(), original, name));
            }
        }
        levels += "<Level Xml='" + name + ".xml'/>";
        backs += "<Back Name='" + name + ".xml'/>";
    }
    data.Write("Data/Level/Levels.xml", "<Levels>" + levels + "</Levels>");
    data.Write("Data/Logic/Steps.xml", "<Steps>" + EpisodeSteps + "</Steps>");
    data.Write("Data/Logic/Episod_0.xml", R"(<Episod Name="0"><End Value="1"/><Actions><Action Name="a_init">
        <Open Type="Level" par1="Copy_0.xml"/></Action></Actions>)" +
                                              backs + "</Episod>");
}

// The second number in statm is the resident memory in pages: 25,600 pages of 4,096 bytes make 100
// MB.
double GetResidentMegabytes()
{
    double size = 0, resident = 0; // pages
    std::ifstream("/proc/self/statm") >> size >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

void WalkThroughScenes(benchmark::State& state)
{
    const CTestFolder home;
    const CStoryFolder data;
    WriteStory(data);
    CGameBench game(home.Get(), {.Width = 1366, .Height = 768, .Data = data.Get()});
    // As a screen does. Frames that run ahead of the software renderer keep their pictures alive in its queue.
    game.AfterFrame = [] { glFinish(); };
    // True once an episode exists and its next state is Playing. The null check is needed because
    // this is also asked before the story has begun.
    const auto plays = [] {
        const CBaseEpisod* episode = g_pLogic->GetEpisod();
        return episode && episode->GetNextState() == CBaseEpisod::Playing;
    };
    game.GoToGameAsNewPlayer();
    game.WaitFor(plays);
    state.counters["first MB"] = GetResidentMegabytes();
    for (auto _ : state)
    {
        // Starts at 1, because Copy_0 is already open and counted in "first MB".
        for (int number = 1; number < SceneCount; number++)
        {
            if (!g_pLogic->GetEpisod()->OpenLevel(kvt::FromUtf8(GetSceneName(number) + ".xml")) || !game.WaitFor(plays))
            {
                state.SkipWithError("A scene does not open");
                return;
            }
            game.Picture();
        }
    }
    state.counters["last MB"] = GetResidentMegabytes();
    // Too much memory only marks the row with a label; the benchmark still ends normally.
    if (GetResidentMegabytes() >= MostMegabytes)
    {
        state.SetLabel("TOO MUCH MEMORY");
    }
}
// One round only: a second would open scenes that were already visited, and the walk is about
// scenes that are new.
BENCHMARK(WalkThroughScenes)->Iterations(1)->Unit(benchmark::kSecond);

}
