#include "Regions/RegionFigure.h"

#include "Tavo/Core/Find.h"

#include <cmath>

using kvt::None;

namespace {

// A ring of eight, and two ways across it from corner to corner.
constexpr std::pair<int, int> Eye[] = {{0, 1}, {1, 2}, {2, 3}, {3, 4}, {4, 5}, {5, 6},
                                       {6, 7}, {7, 0}, {8, 2}, {9, 2}, {6, 8}, {6, 9}};
constexpr auto LineAnchor = L"S_Line_04";
constexpr float FlashSeconds = 2;
constexpr float FlashSpeed = 3; // of the alpha, a second: down from 1, and up again

}

CRegionFigure::CRegionFigure(const Names& names)
    : CRegionPuzzle({{LineAnchor}, {names.PointAnchor}}), Own(names), Stroke(int(Points.size()), Eye)
{}

void CRegionFigure::Start()
{
    for (int i = 0; i < std::ssize(Points); i++)
    {
        Points[i] = {{Model(*this, L"S_KrugMG_sel_%.2d", i + 1)}, Mesh(*this, Own.Meshes, i + 1)};
    }
    for (int i = 0; i < std::ssize(Lines); i++)
    {
        Lines[i] = {Model(*this, L"S_Connect_%.2d", i + 1)};
    }
    Wipe();
    Won = false;
}

void CRegionFigure::Skip()
{
    if (!Won)
    {
        StuckFor.reset();
        AllLit = true;
        Play(L"B102_Svechi_Skip");
        Win();
    }
}

void CRegionFigure::Reset()
{
    Wipe();
    Play(L"B102_Svechi_Reset");
}

void CRegionFigure::Wipe()
{
    Stroke.Clear();
    StuckFor.reset();
    AllLit = false;
}

void CRegionFigure::Step(float dt, const Pointer& pointer)
{
    if (Won || FindValue(Own.Active) != ZoneActive)
    {
        return;
    }
    if (StuckFor)
    {
        *StuckFor += dt;
        if (*StuckFor > FlashSeconds)
        {
            Wipe();
        }
        return;
    }
    const int hovered = PickFirst(Points, pointer, [this](int point) { return Stroke.CanClick(point); });
    if (hovered != None && pointer.OfferStroke(L"cur_click"))
    {
        Click(hovered);
    }
}

void CRegionFigure::Click(int point)
{
    Play(kvt::Format(Own.ClickSound, point + 1).c_str());
    const LineFigure::Result result = Stroke.Click(point);
    if (result == LineFigure::Result::Complete)
    {
        Win();
    }
    else if (result == LineFigure::Result::Stuck)
    {
        StuckFor = 0;
        Play(L"B102_Svechi_Error");
    }
}

void CRegionFigure::Win()
{
    Won = true;
    RunAction(Own.Win);
}

void CRegionFigure::DrawPieces(const Anchor& anchor)
{
    if (FindValue(Own.Active) != ZoneActive)
    {
        return;
    }
    const bool lines = kvt::EqualNoCase(anchor.Name, LineAnchor);
    for (int i = 0; lines && i < std::ssize(Lines); i++)
    {
        if (Stroke.IsDrawn(i))
        {
            Draw(Lines[i]);
        }
    }
    for (int i = 0; !lines && i < std::ssize(Points); i++)
    {
        if (AllLit || Stroke.IsLit(i))
        {
            Draw(Points[i]);
        }
    }
}

void CRegionFigure::Draw(const SPiece& piece) const
{
    piece.SetAlpha(GetOpenAlpha() * std::abs(1 - std::fmod(FlashSpeed * StuckFor.value_or(0), 2.f)));
    piece.Render();
    if (StuckFor && piece.Object)
    {
        piece.Object->RenderColor(1, 0, 0, 1);
    }
}
