#include "Levels/SceneKit/TracedFigure.h"

#include "Levels/SceneKit/Scene.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using kvt::None;

namespace {

constexpr float FlashSeconds = 2, Flashes = 3; // it is dark three times
constexpr float FadeSeconds = 1;
constexpr kvtmath::Vec3 Gold{1, 0.8f, 0.42f};

}

TracedFigure::TracedFigure(int points, std::span<const std::pair<int, int>> lines, const Look& look)
    : Own(look), Stroke(points, lines, look.OneWay), Points(size_t(points)), Lines(lines.size())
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
    EndPoint = None;
    Clear();
}

void TracedFigure::Clear()
{
    Stroke.Clear();
    if (Own.Begin != None)
    {
        Stroke.Click(Own.Begin);
    }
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
        Clear();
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

bool TracedFigure::EndsUnder(const Pointer& pointer) const
{
    return Stroke.End() != None && pointer.Over(Points[size_t(Stroke.End())].HitMesh);
}

int TracedFigure::FindClosed(const Pointer& pointer) const
{
    return PickFirst(Points, pointer, [this](int point) { return !Solved && Stroke.IsClosed(point); });
}

bool TracedFigure::EndsAtClosed() const
{
    return std::ranges::any_of(std::views::iota(0, int(Points.size())),
                               [this](int point) { return Stroke.IsClosed(point); });
}

int TracedFigure::FindPointUnder(const Pointer& pointer) const
{
    return PickFirst(Points, pointer);
}

void TracedFigure::Click(int point)
{
    PlaySound(kvt::Format(Own.ClickSound, point + 1).c_str());
    EndPoint = point;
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
        line.RenderIfShown();
        if (Stuck.Running())
        {
            line.RenderRed();
        }
    }
}

void TracedFigure::RenderPoints(float alpha) const
{
    for (const SLinePoint& point : Points)
    {
        if (Own.Lights && !point.Marked)
        {
            continue;
        }
        point.SetAlpha(point.Marked ? alpha * GetStrength() : alpha);
        point.Marked && !Own.Lights ? point.RenderTinted(Gold) : point.Render();
        if (Stuck.Running())
        {
            point.RenderRed();
        }
    }
    if (EndPoint != None && !Solved)
    {
        EndMark.SetAlpha(alpha);
        EndMark.SetPosition3D(Points[size_t(EndPoint)].GetPositionXZ());
        EndMark.Render();
    }
}
