#include "Levels/6-ThirteenthStroke/Level_36_MG.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_36_MG> Joins{L"Back_36_MG.xml"};

constexpr auto LabelString = L"A_Volosi_18"; // the anchor
constexpr auto Container = L"Back_36_MG.KVTM";
constexpr auto UnselectSound = L"B36MG_Snimaem_vydelenie";

struct SColourNames
{
    const wchar_t* Strip; // from its pivot to the right
    const wchar_t* Label;
};
constexpr SColourNames Colours[RibbonFigure::ColourCount] = {{L"S_PoloskaGolubaja", L"Goluboj"},
                                                             {L"S_PoloskaZelenaja", L"Zelenij"},
                                                             {L"S_PoloskaRozovaja", L"Rozovij"},
                                                             {L"S_PoloskaJeltaja", L"Jeltij"}};
constexpr auto KnotLoosened = L"a_play_next_figure_B36_MG";

constexpr float StripLength = 32;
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

CLevel_36_MG::CLevel_36_MG()
    : CLevelPuzzle({{LabelString, Anchor::Alone}}, {.Id = L"B36_MG",
                                                    .Active = L"active_minigame_B36_MG",
                                                    .ResetSound = UnselectSound,
                                                    .WinLists = {L"a_win_minigame_B36_MG"},
                                                    .ViewHeight = 800})
{}

// ---- The knots

void CLevel_36_MG::Start()
{
    String = {Model(*this, LabelString)};
    for (int i = 0; i < RibbonFigure::PointCount; i++)
    {
        Points[i] = CFlyingPiece(Model(*this, L"S_TochkaFigur_%.2d", i + 1), Mesh(*this, L"T_TochkaFigur_%.2d", i + 1));
        Slots[i] = Points[i].GetHome();
    }
    for (size_t colour = 0; colour < Strips.size(); colour++)
    {
        Strips[colour] = LoadPart(Colours[colour].Strip);
    }
    Pause = Fading = {};
    IsDone() ? ShowSolved() : TieKnot(0);
}

// A knot that is undone stays undone.
void CLevel_36_MG::Reset()
{
    if (!Pause.Running())
    {
        TieKnot(Figure.GetNumber());
    }
}

void CLevel_36_MG::TieKnot(int number)
{
    RibbonFigure figure(number, Slots);
    figure.Scramble();
    ShowKnot(figure);
}

void CLevel_36_MG::ShowKnot(const RibbonFigure& figure)
{
    First = Second = Touched = ReadLabel = None;
    Figure = figure;
    for (int i = 0; i < RibbonFigure::PointCount; i++)
    {
        Points[i].Put(Figure.GetPlace(i));
    }
    Labels = {};
    for (const RibbonFigure::SRibbon& ribbon : Figure.GetRibbons())
    {
        const std::wstring name =
            kvt::Format(L"S_Figura%d", Figure.GetNumber() + 1) + Colours[ribbon.Colour].Label + L"Orientir";
        Labels[ribbon.Colour] = {LoadPart(name + L"_def"), LoadPart(name + L"_sel"),
                                 Mesh(*this, L"T_Yarlyk_%d", ribbon.Colour + 1)};
    }
}

void CLevel_36_MG::ShowSolved()
{
    ShowKnot(RibbonFigure(RibbonFigure::FigureCount - 1, Slots));
    ShowEffect();
}

void CLevel_36_MG::LoosenKnot()
{
    RunAction(KnotLoosened);
    ShowEffect();
}

void CLevel_36_MG::ShowEffect()
{
    RunAction(kvt::Format(L"a_b36_mg_show_effect_%d", Figure.GetNumber() + 1));
}

// ---- What moves

// The script runs the win list when the last knot has been seen.
void CLevel_36_MG::Skip()
{
    First = Second = None;
    Pause = {};
    Fading.Start(FadeRate);
    RunAction(KnotLoosened);
}

bool CLevel_36_MG::Move(float dt)
{
    if (Fading.Step(dt))
    {
        ShowSolved();
    }
    const bool swapping = FlyAll(Points, dt);
    if (!swapping && Second != None)
    {
        Figure.Swap(First, Second);
        First = Second = None;
        if (Figure.IsComplete() && !Figure.IsLast())
        {
            LoosenKnot();
            Pause.Start(PauseRate);
        }
    }
    else if (Pause.Step(dt))
    {
        TieKnot(Figure.GetNumber() + 1);
    }
    return swapping || Fading.Running() || Pause.Running();
}

// ---- Her turn

void CLevel_36_MG::Step(float, const Pointer& pointer)
{
    ReadLabel = PickFirst(Labels, pointer);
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
        PlaySound(L"B36MG_Vydelyaem_tochku");
        First = point;
    }
    else if (First == point)
    {
        PlaySound(UnselectSound);
        First = None;
    }
    else
    {
        PlaySound(L"B36MG_Menyayutsya_mestami");
        Second = point;
        Points[First].FlyTo(Figure.GetPlace(Second), SwapRate);
        Points[Second].FlyTo(Figure.GetPlace(First), SwapRate);
        Touched = None;
    }
}

// ---- Their picture

void CLevel_36_MG::DrawPieces(const Anchor&)
{
    if (!IsActive())
    {
        return; // the box is open
    }
    String.Render();
    for (const RibbonFigure::SRibbon& ribbon : Figure.GetRibbons())
    {
        const SLabel& label = Labels[ribbon.Colour];
        RenderOwn(Figure.IsRight(ribbon) ? label.Lit : label.Unlit);
    }
    const float alpha = Fading.Running() ? 1 - Fading.T() : 1;
    for (const RibbonFigure::SRibbon& ribbon : Figure.GetRibbons())
    {
        RenderStrips(ribbon, alpha);
    }
    RenderPoints(alpha);
}

// A label under the pointer shows its ribbon alone. While a seal is touched or selected, the ribbons that do not hang
// on it fade, so that its own can be followed.
bool CLevel_36_MG::IsFaint(const RibbonFigure::SRibbon& ribbon, const RibbonFigure::Pair& strip) const
{
    if (ReadLabel != None)
    {
        return ribbon.Colour != ReadLabel;
    }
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
        strip->SetAlpha(IsFaint(ribbon, ends) ? FaintAlpha * alpha : alpha);
        const Vec3 from = Points[a].GetPlace(), to = Points[b].GetPlace();
        strip->SetPosition3D(from);
        strip->SetAngleAxisY(kvtmath::SignedAngle2D({1, 0, 0}, to - from));
        strip->SetScaleX(kvtmath::Distance2D(from, to) / StripLength);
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
