// What a scene costs: opening one with 300 models less than 20 ms without its pictures, and its frame with 50 hit tests
// and the panel over it less than 4 ms. Look-ups take no memory.

#include "Benches/SceneInside.h"
#include "Engine/Tavo/TestEngine.h"
#include "Levels/BaseBack.h"
#include "Levels/MouseOwner.h"
#include "Speed/Speed.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Objects/TriangleObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <benchmark/benchmark.h>

namespace {

// Zones borrow the first 50 meshes and widgets the first 48 models, so ZoneCount may not exceed
// MeshCount, nor WidgetCount ModelCount.
constexpr int ModelCount = 300, MeshCount = 160, ZoneCount = 50, WidgetCount = 48, PictureCount = 60;

// Pads to two digits and lets longer numbers grow: 7 gives S_Veshch_07, 217 gives S_Veshch_217.
std::wstring ModelName(int number)
{
    return kvt::Format(L"S_Veshch_%.2d", number);
}

std::wstring MeshName(int number)
{
    return kvt::Format(L"TF_Veshch_%.2d", number);
}

std::wstring WidgetName(int number)
{
    return kvt::Format(L"Button_%.2d", number);
}

void WriteScene(CTestEngine& engine)
{
    for (int i = 0; i < PictureCount; ++i)
    {
        // Each picture has its own colour. From i = 32 on, the step carries out of the low byte:
        // 0x80406080 + 128 is 0x80406100.
        engine.WritePicture(kvt::Format(L"thing%d.png", i), 48, 48, 0x80406080u + uint32_t(i) * 4);
    }
    std::wstring models = L"<Models>", meshes = L"<Meshes>";
    for (int i = 0; i < ModelCount; ++i)
    {
        // A grid of 20 columns and 15 rows, 50 apart. Model 217 is in column 17 and row 10, at X =
        // 370 and Z = 150, with thing37.png.
        models +=
            kvt::Format(L"<Model Name=\"%s\" Picture=\"thing%d.png\" X=\"%d\" Z=\"%d\" Width=\"48\" Height=\"48\"/>",
                        ModelName(i), i % PictureCount, i % 20 * 50 - 480, i / 20 * 50 - 350);
    }
    for (int i = 0; i < MeshCount; ++i)
    {
        // On the same grid, so mesh i lies on model i. Read in pairs, the points are a hexagon 40
        // wide and 40 high.
        meshes +=
            kvt::Format(L"<Mesh Name=\"%s\" X=\"%d\" Z=\"%d\" Points=\"-20 0 -10 20 10 20 20 0 10 -20 -10 -20\"/>",
                        MeshName(i), i % 20 * 50 - 480, i / 20 * 50 - 350);
    }
    engine.Write(L"Scene.KVTM", kvt::ToUtf8(models + L"</Models>"));
    engine.Write(L"Scene.KVTT", kvt::ToUtf8(meshes + L"</Meshes>"));
}

// The widgets take their models from Scene.KVTM, so a test that loads Panel.xml needs WriteScene
// too. Button i shows model i and the text t_i of the section that DefaultKeyText names.
void WritePanel(CTestEngine& engine)
{
    std::wstring form = L"<Form DefaultFileModel=\"Scene.KVTM\" DefaultKeyText=\"k_panel\"><Window>";
    std::wstring texts = L"<Texts><Section Name=\"k_panel\">";
    for (int i = 0; i < WidgetCount; ++i)
    {
        form += kvt::Format(L"<Element Type=\"Button\" Name=\"%s\" Model=\"%s\" NameText=\"t_%d\"/>", WidgetName(i),
                            ModelName(i), i);
        texts += kvt::Format(L"<Text Key=\"t_%d\">Lamp %d</Text>", i, i);
    }
    engine.Write(L"Panel.xml", kvt::ToUtf8(form + L"</Window></Form>"));
    engine.Write(L"Data\\Localisation\\en\\Texts.xml", kvt::ToUtf8(texts + L"</Section></Texts>"));
    engine.Write(L"Data\\Localisation\\en\\Fonts.xml",
                 R"(<Fonts><Font Name="text" Family="EB Garamond 08" Size="20" Color="#FFF0E6D0"/></Fonts>)");
    engine.SetLanguage(L"en");
}

struct SScene
{
    std::vector<kvtgame::CStaticObject3D> Models{ModelCount};
    std::vector<kvtgame::CTriangleObject3D> Meshes{MeshCount};

    void Load()
    {
        for (int i = 0; i < ModelCount; ++i)
        {
            Models[size_t(i)].LoadModel(L"Scene.KVTM", ModelName(i), 1);
        }
        for (int i = 0; i < MeshCount; ++i)
        {
            Meshes[size_t(i)].LoadModel(L"Scene.KVTT", MeshName(i), 1);
        }
    }
};

// The files are written once, outside the timing. Render system and scene live in the loop's body,
// so their destruction is timed too, the scene's first.
void OpenScene(benchmark::State& state)
{
    CTestEngine engine(L"Speed");
    WriteScene(engine);
    for (auto _ : state)
    {
        kvtcore::CRenderSystem afresh; // has not read the containers yet
        afresh.Init(nullptr);
        SScene scene;
        scene.Load();
    }
}
BENCHMARK(OpenScene)->Unit(benchmark::kMillisecond);

// A scene with 300 objects, 50 of them in zones that the mouse can hit.
std::unique_ptr<CBaseBack> StartScene(CTestEngine& engine)
{
    std::wstring objects, zones;
    for (int i = 0; i < ModelCount; ++i)
    {
        objects += L"<Object NameModel=\"" + ModelName(i) + L"\"";
        objects += i < ZoneCount ? L" TriangleModel=\"" + MeshName(i) + L"\"/>" : L"/>";
        if (i < ZoneCount)
        {
            zones += kvt::Format(L"<Simple Kind=\"click\" Name=\"Z%d\" Triangle=\"%s\"/>", i, MeshName(i));
            // Set under the same kind and name as the zone element, click and Z0 to Z49, and
            // before the scene starts.
            CurrentLogic().SetLogicValue(L"click", kvt::Format(L"Z%d", i), 1);
        }
    }
    engine.Write(L"Data\\Level\\Scene.xml", kvt::ToUtf8(L"<Back FileRender=\"Scene.KVTM\" FileTriangle=\"Scene.KVTT\">"
                                                        L"<Objects>" +
                                                        objects + L"</Objects><Logic>" + zones + L"</Logic></Back>"));
    auto scene = std::make_unique<CBaseBack>();
    scene->SetName(L"Scene.xml");
    Inside(*scene).LoadBackObjects(L"Data\\Level\\Scene.xml");
    scene->Load(KVT_LM_GEOMETRY);
    Inside(*scene).StartBack(1);
    return scene;
}

// Argument: 1 with the scene, 2 with the panel, 3 with both.
void PlayFrame(benchmark::State& state)
{
    CTestEngine engine(L"Speed", CTestEngine::WithWindow{});
    WriteScene(engine);
    WritePanel(engine);
    const std::unique_ptr<CBaseBack> scene = StartScene(engine);
    kvtgame::CGUIForm panel;
    panel.Load(L"Panel.xml", 9);
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    // Scene and panel are built for every argument; only the frame differs.
    const bool withScene = state.range(0) & 1, withPanel = state.range(0) & 2;

    // The cursor goes to the same point each time, so the hit tests don't vary between rounds. The
    // panel is drawn after the scene to lie over it, and EndFrame waits for the drawing, which
    // thus counts in the time.
    const auto playFrame = [&] {
        engine.Move({10, 0, 10});
        render->BeginFrame();
        if (withScene)
        {
            g_MouseOwner.Decide(scene.get(), engine.Cursor(), CTestEngine::FrameTime);
            scene->Update(CTestEngine::FrameTime, engine.Cursor());
            scene->Render();
            scene->RenderOverlay();
        }
        if (withPanel)
        {
            panel.Update(CTestEngine::FrameTime, engine.Cursor());
            panel.Render();
        }
        EndFrame();
    };
    playFrame(); // loads pictures and texts
    // Read only after that first frame, or its loading would show up in the column.
    const size_t before = CountAllocations();
    for (auto _ : state)
    {
        playFrame();
    }
    ReportAllocations(state, before);
}
BENCHMARK(PlayFrame)->ArgName("scene+panel")->DenseRange(1, 3)->Unit(benchmark::kMillisecond);

// Both names are built before the count begins, so their strings are not charged to the look-up.
// 17 must stay below WidgetCount and 217 below ModelCount, or no file would hold these names.
void LookUp(benchmark::State& state,
            const std::function<void(const std::wstring& widget, const std::wstring& model)>& ask)
{
    const std::wstring widget = WidgetName(17), model = ModelName(217);
    const size_t before = CountAllocations();
    for (auto _ : state)
    {
        ask(widget, model);
    }
    ReportAllocations(state, before);
}

// Needs no scene, since no form is loaded. Section and key are made beforehand, so that no round
// has to build them.
void FindText(benchmark::State& state)
{
    CTestEngine engine(L"Speed");
    WritePanel(engine);
    const std::wstring section = L"k_panel", key = L"t_17";
    LookUp(state, [&](auto&, auto&) {
        benchmark::DoNotOptimize(CGlobalTextManagerGetInstance()->GetText(section, key).size());
    });
}
BENCHMARK(FindText);

// The form is loaded before LookUp starts to count, so its parsing is in neither time nor memory.
void FindWidget(benchmark::State& state)
{
    CTestEngine engine(L"Speed");
    WriteScene(engine);
    WritePanel(engine);
    kvtgame::CGUIForm panel;
    panel.Load(L"Panel.xml", 9);
    LookUp(state, [&](auto& widget, auto&) { benchmark::DoNotOptimize(panel.FindWidget(widget)); });
}
BENCHMARK(FindWidget);

// Asks for model 217 of 300, far from the first in the file.
void FindModel(benchmark::State& state)
{
    CTestEngine engine(L"Speed");
    WriteScene(engine);
    const std::wstring file = L"Scene.KVTM";
    LookUp(state, [&](auto&, auto& model) {
        benchmark::DoNotOptimize(CGlobalRenderSystemGetInstance2()->HasModel(file, model));
    });
}
BENCHMARK(FindModel);

}
