#include "Levels/5-FarLight/Level_38.h"

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <cmath>

namespace {

const SceneClass<CLevel_38> Joins{L"Back_38.xml"};

constexpr auto Active = L"active_minigame_b38_back";     // active: the atlas takes input
constexpr auto Shown = L"fake_active_minigame_b38_back"; // active: the figure is drawn; it outlasts the win
constexpr auto Anchor = L"S_Tochka_stat_01";

constexpr int ChartSteps = 8, SkyStep = 3; // in a full turn; as the sky has turned since he drew it
constexpr float ChartStep = kvtmath::FullTurn / ChartSteps, ChartRate = 2.5f, FitsRate = 2; // radians; in a second
constexpr float ClickTurn = 0.15f; // radians: a hand that only clicks is not quite still
constexpr GlowRule ChartGlow{2, 3, 0.25f};

// From stars 5 and 8 an odd number of lines leave: there the chart has the rod and the fish.
constexpr int StarCount = 9;
constexpr std::pair<int, int> Lines[] = {{7, 8}, {7, 4}, {4, 6}, {5, 6}, {4, 5}, {4, 8}, {8, 5}, {5, 3},
                                         {6, 3}, {2, 6}, {7, 2}, {1, 7}, {1, 8}, {8, 0}, {0, 5}};

}

CLevel_38::CLevel_38()
    : Stars(StarCount, Lines,
            {.Point = L"S_Tochka_prisodinit_%.2d",
             .Mesh = L"T_B38Tochka_%.2d",
             .Line = L"S_Linija_%.2d",
             .ClickSound = L"B38_Vydelyaem_tochku_ili_provodim_liniyu%d",
             .StuckSound = L"B37_Error",
             .End = L"S_Ring"})
{}

int CLevel_38::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { ResetDrawing(); }}});
}

void CLevel_38::Start()
{
    TapCamera(*this);
    Stars.Start(*this);
    Chart = {{Model(*this, L"S_Chart")}, Mesh(*this, L"T_B38Chart")};
    ChartFits = {Model(*this, L"S_ChartFits")};
    ChartAngle = FitsAlpha = 0;
    ChartStepsDone = 0;
    Turning.Reset();
    CloseButton = {Mesh(*this, L"T_B38CloseBook"), Model(*this, L"S_B38CloseBook_sel"),
                   Model(*this, L"S_B38CloseBook_def")};
    SetCustomRender(Anchor, 1);
}

// The script goes on from there.
void CLevel_38::Skip()
{
    if (IsOpen(Shown))
    {
        Stars.ShowSolved();
    }
}

void CLevel_38::ResetDrawing()
{
    if (IsOpen(Active))
    {
        PlaySound(L"B38_Reset");
        Stars.Wipe();
    }
}

void CLevel_38::UpdateLogic(float dt, Cursor cursor)
{
    if (IsOpen(Active))
    {
        HandleInput(dt, Pointer(*this, cursor));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_38::HandleInput(float dt, const Pointer& pointer)
{
    TurnChart(dt, pointer);
    if (CloseButton.Update(pointer))
    {
        Stars.Wipe();
        RunAction(L"a_out_of_mg_b38");
    }
    else if (Stars.Move(dt))
    {
        return;
    }
    else if (Stars.Step(pointer))
    {
        RunAction(L"a_win_minigame_b38_back");
    }
    else if (Stars.IsStuck())
    {
        Comment(*this, L"wrong");
    }
    else if (pointer.Pressed && Stars.FindPointUnder(pointer) != kvt::None && !Stars.EndsUnder(pointer))
    {
        RunAction(L"a_no_line_B38"); // leads to that star
    }
}

// It goes round with her hand, and comes to rest on the nearest step. A click alone turns it by one, the way on which a
// wheel would go that is pushed down there. Once it lies like the sky it stays so: then she has only the line to think
// of.
void CLevel_38::TurnChart(float dt, const Pointer& pointer)
{
    const bool fits = (ChartStepsDone - SkyStep) % ChartSteps == 0;
    const kvtmath::Vec3 middle = Chart.GetPositionXZ();
    switch (Turning.Step(pointer, !fits && pointer.Over(Chart.HitMesh) ? 0 : kvt::None, middle))
    {
    case TurnEvent::Taken:
        PlaySound(L"B38_Chart");
        Turned = 0;
        break;
    case TurnEvent::Turned:
        Turned += Turning.Turn();
        ChartAngle += Turning.Turn();
        break;
    case TurnEvent::LetGo:
        ChartStepsDone += std::abs(Turned) > ClickTurn ? int(std::lround(Turned / ChartStep))
                          : pointer.At.x > middle.x    ? -1
                                                       : 1;
        break;
    case TurnEvent::None:
        break;
    }
    StepGlow(Chart.OverlayAmount, Turning.Piece() != kvt::None, dt, ChartGlow);
    Chart.SetAngleAxisY(ChartAngle);
    if (Turning.Holds())
    {
        return;
    }
    const float goal = float(ChartStepsDone) * ChartStep;
    Approach(ChartAngle, goal, ChartRate * dt);
    if (fits && ChartAngle == goal)
    {
        if (FitsAlpha == 0)
        {
            PlaySound(L"MG_Fiksiruetsya");
            RunAction(L"a_chart_fits_B38");
        }
        Approach(FitsAlpha, 1, FitsRate * dt);
    }
}

void CLevel_38::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (!kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        return;
    }
    CloseButton.Render();
    if (IsOpen(Shown))
    {
        Chart.Render();
        if (FitsAlpha > 0)
        {
            ChartFits.SetAlpha(FitsAlpha);
            ChartFits.Render();
        }
        Stars.RenderLines();
        Stars.RenderPoints();
    }
}
