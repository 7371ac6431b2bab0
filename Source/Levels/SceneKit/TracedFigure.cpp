#include "Levels/SceneKit/TracedFigure.h"

#include "Levels/SceneKit/Scene.h"

#include <cmath>

using kvt::None;

namespace {

constexpr float FlashSeconds = 2, Flashes = 3; // it is dark three times
constexpr float FadeSeconds = 1;

}

TracedFigure::TracedFigure(int points, std::span<const std::pair<int, int>> lines, const Look& look)
    : Own(look), Stroke(points, lines), Points(size_t(points)), Lines(lines.size())
{}

void TracedFigure::Start(const CBaseBack& scene)
{
    for (int number = 1; SLinePoint & point : Points)
    {
        point.Object = scene.GetStaticObject(kvt::Format(Own.Point, number));
        point.HitMesh = Mesh(scene, Own.Mesh, number++);
    }
    for (int number = 1; SLineSegment & line : Lines)
    {
        line.Object = scene.GetStaticObject(kvt::Format(Own.Line, number++));
    }
    EndMark = {Own.End ? Model(scene, Own.End) : nullptr};
    Wipe();
}

void TracedFigure::Wipe()
{
    Stroke.Clear();
    Stuck = {};
    Solved = false;
    FollowStroke();
}

void TracedFigure::ShowSolved()
{
    Stuck = {};
    Solved = true;
    if (!Own.Lights)
    {
        Stroke.ShowAll();
    }
    FollowStroke();
}

bool TracedFigure::Move(float dt)
{
    if (Stuck.Step(dt))
    {
        Wipe();
    }
    return Stuck.Running();
}

bool TracedFigure::Step(const Pointer& pointer)
{
    if (Solved)
    {
        return false;
    }
    const int hovered = PickFirst(Points, pointer, [this](int point) { return Stroke.CanClick(point); });
    if (hovered != None &&
        (Stroke.End() == None ? pointer.OfferPress(L"cur_click") : pointer.OfferStroke(L"cur_click")))
    {
        Click(hovered);
    }
    return Solved;
}

void TracedFigure::Click(int point)
{
    PlaySound(kvt::Format(Own.ClickSound, point + 1).c_str());
    const LineFigure::Result result = Stroke.Click(point);
    Solved = result == LineFigure::Result::Complete;
    if (result == LineFigure::Result::Stuck)
    {
        Stuck.Start(1 / (Own.Lights ? FlashSeconds : FadeSeconds));
        PlaySound(Own.StuckSound);
    }
    FollowStroke();
}

void TracedFigure::FollowStroke()
{
    for (int i = 0; SLinePoint & point : Points)
    {
        point.Marked = Stroke.IsLit(i++) || Solved;
    }
    for (int i = 0; SLineSegment & line : Lines)
    {
        line.Shown = Stroke.IsDrawn(i++);
    }
}

float TracedFigure::GetStrength() const
{
    return Own.Lights ? std::abs(1 - std::fmod(2 * Flashes * Stuck.T(), 2.f)) : 1 - Stuck.T();
}

void TracedFigure::RenderLines(float alpha) const
{
    for (const SLineSegment& line : Lines)
    {
        line.SetAlpha(alpha * GetStrength());
        if (Own.Lights || !IsStuck())
        {
            line.RenderIfShown();
        }
        if (IsStuck())
        {
            line.RenderRed();
        }
        else if (Solved && !Own.Lights)
        {
            line.RenderGreen();
        }
    }
}

void TracedFigure::RenderPoints(float alpha) const
{
    for (const SLinePoint& point : Points)
    {
        point.SetAlpha(alpha * GetStrength());
        if (Own.Lights && point.Marked)
        {
            point.SPiece::Render();
        }
        if (IsStuck())
        {
            point.RenderRed();
        }
        else if (!Own.Lights)
        {
            point.Render();
        }
    }
    EndMark.SetAlpha(alpha * GetStrength());
    EndMark.GoHome();
    if (Stroke.End() != None)
    {
        EndMark.SetPosition3D(Points[size_t(Stroke.End())].GetPositionXZ());
    }
    EndMark.Render();
}
