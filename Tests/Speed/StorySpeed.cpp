// What the story adds to the start of the program: 130 scenes and their episodes less than 1 s.

#include "Engine/Tavo/TestEngine.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Text.h"

#include <benchmark/benchmark.h>

namespace {

// Levels and regions together make the 130 scenes. Dealt to three episodes, the 80 levels fall
// into 27, 27 and 26.
constexpr int LevelCount = 80, RegionCount = 50, ObjectCount = 60, ZoneCount = 20, EpisodCount = 3;

// Numbers start at 1. Each goes in six times, as the longest pattern has six places for it;
// shorter ones leave the rest unused. A seventh place would need another argument.
std::wstring Repeat(int count, const wchar_t* pattern)
{
    std::wstring text;
    for (int i = 1; i <= count; ++i)
    {
        text += kvt::Format(pattern, i, i, i, i, i, i);
    }
    return text;
}

void WriteScenes(CTestEngine& engine, const wchar_t* folder, const wchar_t* list, const wchar_t* element, int count)
{
    const std::wstring scene =
        L"<Back><Objects>" +
        Repeat(ObjectCount, L"<Object NameModel=\"S_Veshch_%d\" TriangleModel=\"TF_Veshch_%d\" Visible=\"1\"/>") +
        L"</Objects><Logic>" +
        Repeat(ZoneCount, L"<Simple Kind=\"find\" Name=\"Veshch_%d\" Triangle=\"TF_Veshch_%d\"/>") + L"</Logic></Back>";
    std::wstring names;
    for (int i = 1; i <= count; ++i)
    {
        const std::wstring name = kvt::Format(L"%s_%d.xml", element, i);
        engine.Write(folder + name, kvt::ToUtf8(scene));
        names += kvt::Format(L"<%s Xml=\"%s\"/>", element, name);
    }
    engine.Write(kvt::Format(L"%s%s.xml", folder, list), kvt::ToUtf8(kvt::Format(L"<%s>%s</%s>", list, names, list)));
}

// Every zone has a list for the cursor, one for the click and one for what follows, as in the first chapter.
void WriteEpisodes(CTestEngine& engine)
{
    // Three actions for each of the 20 zones, so 60 in each level and region, and 7800 in all 130.
    const std::wstring actions =
        L"<End Value=\"1\"/><Beg Value=\"1\"/><Actions>" +
        Repeat(ZoneCount, L"<Action Name=\"mc_find_Veshch_%d\"><Run Type=\"Sound\" par1=\"I_Klik\"/></Action>"
                          L"<Action Name=\"del_find_Veshch_%d\"><Add Type=\"Predmet\" par1=\"Veshch_%d\" par_i1=\"1\"/>"
                          L"<Open Type=\"Sadanie_simple\" par1=\"push\" par2=\"Veshch_%d\" time=\"0.5\"/></Action>"
                          L"<Action Name=\"a_veshch_%d\"><if Ret=\"1\"><NoDelete Type=\"Sadanie_simple\" par1=\"find\" "
                          L"par2=\"Veshch_%d\"/></if><Run Type=\"End\"/></Action>") +
        L"</Actions>";
    std::wstring episodes;
    for (int episode = 0; episode < EpisodCount; ++episode)
    {
        std::wstring scenes;
        // Steps by the number of episodes, so no level is in two of them: episode 0 gets levels 1,
        // 4, 7 and so on to 79.
        for (int i = episode + 1; i <= LevelCount; i += EpisodCount)
        {
            scenes += kvt::Format(L"<Back Name=\"Level_%d.xml\">%s", i, actions);
            // Region i belongs to level i, so levels 51 to 80 have none. More regions than levels
            // would leave some without a scene.
            scenes += i <= RegionCount ? kvt::Format(L"<Region Name=\"Region_%d.xml\">%s</Region>", i, actions) : L"";
            scenes += L"</Back>";
        }
        engine.Write(kvt::Format(L"Data\\Logic\\Episod_%d.xml", episode),
                     kvt::ToUtf8(kvt::Format(L"<Episod Name=\"%d\">%s</Episod>", episode, scenes)));
        episodes += kvt::Format(L"<Episode Path=\"Data\\Logic\\\" XML=\"Episod_%d.xml\"/>", episode);
    }
    engine.Write(L"Data\\Logic\\logic.xml", kvt::ToUtf8(L"<Logic><Episodes>" + episodes + L"</Episodes></Logic>"));
}

void LoadStory(benchmark::State& state)
{
    CTestEngine engine(L"Speed");
    engine.Write(L"Data\\Regions\\FormRegion.xml", "<Form/>");
    engine.Write(L"I_Game_panel.KVTM", "<Models><Model Name='S_ScreenAlpha'/></Models>");
    WriteScenes(engine, L"Data\\Level\\", L"Levels", L"Level", LevelCount);
    WriteScenes(engine, L"Data\\Regions\\", L"Regions", L"Region", RegionCount);
    WriteEpisodes(engine);
    for (auto _ : state)
    {
        // A new CLogic each round starts without the scenes of the last one. The chain below stops
        // at the first step that fails. Episode 2 is the last one written, so asking for it checks
        // the end of the list.
        CLogic logic;
        if (!logic.LoadLevels(L"Data\\Level", true) || !logic.LoadRegions(L"Data\\Regions", true) ||
            !logic.LoadLogic(L"Data\\Logic\\logic.xml", true) || !logic.GetEpisodStart(L"2"))
        {
            state.SkipWithError("The story cannot be read");
        }
    }
}
BENCHMARK(LoadStory)->Unit(benchmark::kMillisecond);

}
