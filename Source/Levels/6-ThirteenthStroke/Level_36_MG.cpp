#include "Levels/6-ThirteenthStroke/Level_36_MG.h"

#include "Levels/SceneKit/Hurry.h"
#include "Levels/SceneKit/Scene.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_36_MG> Joins{L"Back_36_MG.xml"};

constexpr auto Id = L"B36_MG";
constexpr auto Active = L"active_minigame_B36_MG";
constexpr auto Anchor = L"A_Volosi_18";
constexpr auto Container = L"Back_36_MG.KVTM";
constexpr auto FigureDone = L"a_play_next_figure_B36_MG";
constexpr auto UnselectSound = L"B36MG_Snimaem_vydelenie";

struct SColourNames
{
    const wchar_t* Strip; // 2 long, from its pivot to the right
    const wchar_t* Guide;
};
constexpr SColourNames Colours[RibbonFigure::ColourCount] = {{L"S_PoloskaGolubaja", L"Goluboj"},
                                                             {L"S_PoloskaZelenaja", L"Zelenij"},
                                                             {L"S_PoloskaRozovaja", L"Rozovij"},
                                                             {L"S_PoloskaJeltaja", L"Jeltij"}};
constexpr const wchar_t* Effects[RibbonFigure::FigureCount] = {L"a_b36_mg_show_effect_1", L"a_b36_mg_show_effect_2",
                                                               L"a_b36_mg_show_effect_3"};

constexpr float ViewHeight = 800;
constexpr float FaintAlpha = 0.25f;
constexpr float SwapRate = 2, PauseRate = 1, FadeRate = 2; // in a second

std::unique_ptr<kvtgame::CStaticObject3D> LoadPart(Str name)
{
    auto model = OwnModel(Container, name);
    if (model)
    {
        model->SetRender2D(false);
    }
    return model;
}

}

int CLevel_36_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { StartPuzzle(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { ResetFigure(); }}});
}

void CLevel_36_MG::StartPuzzle()
{
    TapCamera(*this, ViewHeight);
    LoadPoints();
    for (size_t colour = 0; colour < Strips.size(); colour++)
    {
        Strips[colour] = LoadPart(Colours[colour].Strip);
    }
    SetCustomRender(Anchor, 1);
    if (FindValue(Active) == ZoneDone)
    {
        return ShowSolved();
    }
    SetFigure(0, EState::Waiting);
}

// The script runs the win list when the last figure has been seen.
void CLevel_36_MG::Skip()
{
    if (State == EState::Fading || State == EState::Solved)
    {
        return;
    }
    State = EState::Fading;
    Progress.Start({}, {}, FadeRate);
    RunAction(FigureDone);
    Complete(Id);
}

// A knot that is undone stays undone.
void CLevel_36_MG::ResetFigure()
{
    Play(UnselectSound);
    if (State == EState::Waiting || State == EState::Swapping)
    {
        SetFigure(Figure.GetNumber(), EState::Waiting);
    }
}

void CLevel_36_MG::LoadPoints()
{
    for (int i = 0; i < RibbonFigure::PointCount; i++)
    {
        Points[i] = CFlyingPiece(Model(*this, L"S_TochkaFigur_%.2d", i + 1), Mesh(*this, L"T_TochkaFigur_%.2d", i + 1));
        Slots[i] = Points[i].GetHome();
    }
}

void CLevel_36_MG::CreateGuides()
{
    for (const RibbonFigure::SRibbon& ribbon : Figure.GetRibbons())
    {
        const std::wstring name =
            kvt::Format(L"S_Figura%d", Figure.GetNumber() + 1) + Colours[ribbon.Colour].Guide + L"Orientir";
        Guides[ribbon.Colour] = {LoadPart(name + L"_def"), LoadPart(name + L"_sel")};
    }
}

void CLevel_36_MG::SetFigure(int number, EState state)
{
    State = state;
    First = Second = Touched = None;
    Figure = RibbonFigure(number, Slots);
    if (state != EState::Solved)
    {
        Figure.Scramble();
    }
    for (int i = 0; i < RibbonFigure::PointCount; i++)
    {
        Points[i].Put(Figure.GetPlace(i));
    }
    CreateGuides();
}

void CLevel_36_MG::ShowSolved()
{
    SetFigure(RibbonFigure::FigureCount - 1, EState::Solved);
    ShowEffect();
}

void CLevel_36_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (FindValue(Active) == ZoneActive)
    {
        Step(dt, Pointer(*this, cursor));
        CBaseLevel::UpdateLogic(dt, cursor);
    }
}

void CLevel_36_MG::Step(float dt, const Pointer& pointer)
{
    if (State == EState::Swapping)
    {
        UpdateSwap(Hurry(dt, pointer));
    }
    if (State == EState::Waiting)
    {
        HandleClick(pointer);
    }
    else if (State == EState::Pausing && Progress.Step(dt))
    {
        SetFigure(Figure.GetNumber() + 1, EState::Waiting);
    }
    else if (State == EState::Fading && Progress.Step(dt))
    {
        ShowSolved();
    }
}

void CLevel_36_MG::HandleClick(const Pointer& pointer)
{
    Touched = PickFirst(Points, pointer, [this](int one) { return Figure.Uses(one); });
    if (Touched != None && pointer.OfferPress(L"cur_click"))
    {
        Select(Touched);
    }
}

void CLevel_36_MG::Select(int point)
{
    if (First == None)
    {
        Play(L"B36MG_Vydelyaem_tochku");
        First = point;
    }
    else if (First == point)
    {
        Play(UnselectSound);
        First = None;
    }
    else
    {
        Play(L"B36MG_Menyayutsya_mestami");
        Second = point;
        Points[First].FlyTo(Figure.GetPlace(Second), SwapRate);
        Points[Second].FlyTo(Figure.GetPlace(First), SwapRate);
        State = EState::Swapping;
        Touched = None;
    }
}

void CLevel_36_MG::UpdateSwap(float dt)
{
    Points[First].Step(dt);
    Points[Second].Step(dt);
    if (!Points[First].IsFlying())
    {
        Figure.Swap(First, Second);
        First = Second = None;
        State = EState::Waiting;
        CheckFigure();
    }
}

void CLevel_36_MG::CheckFigure()
{
    if (!Figure.IsComplete())
    {
        return;
    }
    State = Figure.IsLast() ? EState::Solved : EState::Pausing;
    Progress.Start({}, {}, PauseRate);
    RunAction(FigureDone);
    ShowEffect();
    if (State == EState::Solved)
    {
        Complete(Id);
        RunAction(L"a_win_minigame_B36_MG");
    }
}

void CLevel_36_MG::ShowEffect()
{
    RunAction(Effects[Figure.GetNumber()]);
}

void CLevel_36_MG::RenderEntry(SBackObject& entry)
{
    if (!kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        return CBaseLevel::RenderEntry(entry);
    }
    if (FindValue(Active) != ZoneActive)
    {
        return;
    }
    CBaseLevel::RenderEntry(entry);
    const float alpha = State == EState::Fading ? 1 - Progress.T() : 1;
    for (const RibbonFigure::SRibbon& ribbon : Figure.GetRibbons())
    {
        const SGuide& guide = Guides[ribbon.Colour];
        RenderOwn(Figure.IsRight(ribbon) ? guide.Lit : guide.Unlit);
    }
    for (const RibbonFigure::SRibbon& ribbon : Figure.GetRibbons())
    {
        RenderStrips(ribbon, alpha);
    }
    RenderPoints(alpha);
}

// While a seal is touched or selected the ribbons that do not hang on it fade, so that its own can be followed.
bool CLevel_36_MG::IsFaint(const RibbonFigure::Pair& strip) const
{
    const int followed[] = {Touched, First, Second};
    return std::ranges::any_of(followed, [](int point) { return point != None; }) &&
           std::ranges::none_of(followed, [&](int point) { return point == strip.first || point == strip.second; });
}

// The scene hands its matrix only to its entries.
void CLevel_36_MG::RenderOwn(const OwnedModel& model)
{
    if (model)
    {
        kvtmath::Mat4 scene;
        GetCameraMatrix(scene);
        model->SetWorldMatrix3D(scene);
        model->Render();
    }
}

void CLevel_36_MG::RenderStrips(const RibbonFigure::SRibbon& ribbon, float alpha)
{
    const OwnedModel& strip = Strips[ribbon.Colour];
    if (!strip)
    {
        return;
    }
    for (const RibbonFigure::Pair& ends : ribbon.Strips)
    {
        const auto& [a, b] = ends;
        strip->SetAlpha(IsFaint(ends) ? FaintAlpha * alpha : alpha);
        const Vec3 from = Points[a].GetPlace(), to = Points[b].GetPlace();
        strip->SetPosition3D(from);
        strip->SetAngleAxisY(kvtmath::SignedAngle2D({1, 0, 0}, to - from));
        strip->SetScaleX(kvtmath::Distance2D(from, to) / 2);
        RenderOwn(strip);
    }
}

void CLevel_36_MG::RenderPoints(float alpha) const
{
    for (int i = 0; i < RibbonFigure::PointCount; i++)
    {
        if (kvtgame::CStaticObject3D* model = Points[i].Object; model && Figure.Uses(i))
        {
            model->SetAlpha(alpha);
            model->Render();
            if (i == First || i == Second)
            {
                model->RenderColor(1, 0, 0, 1);
            }
        }
    }
}
