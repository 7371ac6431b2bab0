#include "App/Source/BaseLoadProgress.h"

#include "App/Source/BaseGameApp.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/GUIProgressBar.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <fstream>
#include <numeric>

using namespace std::chrono;

namespace {

// With vertical sync, drawing after each of some hundred steps would cost seconds.
constexpr auto DrawInterval = milliseconds(33);
constexpr size_t MaxSteps = 10000;
constexpr float TypicalSteps = 200; // at the first start, when nothing is known

std::filesystem::path GetFile()
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    return files ? files->GetUserFolder() / "progressInfo" : std::filesystem::path();
}

}

CBaseLoadProgress::CBaseLoadProgress()
{
    Screen.Load(L"Data\\Interface\\LoadProgress.xml", KVT_LM_GEOMETRY);
    Bar = Screen.GetChild<kvtgame::CGUIProgressBar>(L"Progress");
    LoadTimes();
    Draw();
}

CBaseLoadProgress::~CBaseLoadProgress()
{
    if (!Closing)
    {
        SaveTimes();
    }
}

bool CBaseLoadProgress::Step()
{
    const Clock::time_point now = Clock::now();
    const int total = int(duration_cast<milliseconds>(now - Start).count());
    Times.push_back(total - Total); // steps are shorter than a millisecond, their sum is not
    Total = total;
    if (now - LastDraw >= DrawInterval)
    {
        Draw();
    }
    CBaseGameApp* app = GetGameApp();
    Closing = app && !app->PumpEvents();
    return !Closing;
}

void CBaseLoadProgress::Draw()
{
    LastDraw = Clock::now();
    if (Bar)
    {
        Bar->SetProgress(GetProgress());
    }
    if (kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2())
    {
        render->BeginFrame();
        Screen.Render();
        render->EndFrame();
    }
}

float CBaseLoadProgress::GetProgress() const
{
    const float all = std::accumulate(LastTimes.begin(), LastTimes.end(), 0.0f);
    if (all <= 0)
    {
        return std::min(float(Times.size()) / TypicalSteps, 1.0f);
    }
    const auto done = LastTimes.begin() + std::ptrdiff_t(std::min(Times.size(), LastTimes.size()));
    return std::accumulate(LastTimes.begin(), done, 0.0f) / all;
}

void CBaseLoadProgress::LoadTimes()
{
    std::ifstream file(GetFile());
    for (int time = 0; LastTimes.size() < MaxSteps && file >> time;)
    {
        LastTimes.push_back(std::max(time, 0));
    }
}

void CBaseLoadProgress::SaveTimes() const
{
    std::ofstream file(GetFile());
    for (const int time : Times)
    {
        file << time << '\n';
    }
}

bool StepLoading()
{
    return !LoadProgress || LoadProgress->Step();
}

bool FinishLoadStep(bool done, const wchar_t* line)
{
    const bool open = StepLoading();
    if (!done && open)
    {
        kvtcore::LogError(L"%s", line);
    }
    return done && open;
}
