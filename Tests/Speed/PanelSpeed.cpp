// What the game panel adds to a frame, with 40 items and a full word list: less than 1 ms.

#include "Benches/PanelBench.h"
#include "Speed/Speed.h"
#include "Tavo/Render/RenderSystem.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

namespace {

void PlayPanel(benchmark::State& state)
{
    CPanelBench panel({.Width = 1366, .Height = 768});
    panel.GiveMany(40);
    panel.OpenShelf();
    if (!state.range(0))
    {
        panel->SetMode(L"push");
    }
    panel.Move(CPanelBench::LowerEdge);
    panel.Run(1);

    // Everything goes to the driver, but no pixel is painted: that is the graphics card's work.
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, 0, 0);
    const size_t before = CountAllocations();
    for (auto _ : state)
    {
        panel.Engine().Step();
        CGlobalRenderSystemGetInstance2()->BeginFrame();
        panel->Update(CTestEngine::FrameTime, panel.Engine().Cursor());
        panel->Render();
        panel->RenderPopups();
        panel->RenderPointer();
        EndFrame();
    }
    ReportAllocations(state, before);
}
BENCHMARK(PlayPanel)->ArgName("words")->DenseRange(0, 1)->Unit(benchmark::kMillisecond);

}
