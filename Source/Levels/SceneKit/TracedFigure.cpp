#include "Levels/SceneKit/TracedFigure.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;

namespace {

constexpr float FadeSeconds = 1;

}

TracedFigure::TracedFigure(int points, std::span<const std::pair<int, int>> lines, const Names& names)
    : Own(names), Stroke(points, lines), Points(size_t(points)), Lines(lines.size())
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
    Solved = false;
    Wipe();
}

void TracedFigure::Wipe()
{
    Stroke.Clear();
    StuckFor.reset();
    SetAlpha(1);
    FollowStroke();
}

void TracedFigure::ShowSolved()
{
    Wipe();
    Stroke.ShowAll();
    FollowStroke();
    Solved = true;
}

bool TracedFigure::Step(float dt, const Pointer& pointer)
{
    if (StuckFor)
    {
        Fade(dt);
        return false;
    }
    const int hovered =
        Solved ? None : PickFirst(Points, pointer, [this](int point) { return Stroke.CanClick(point); });
    if (hovered == None || !pointer.OfferStroke(L"cur_click"))
    {
        return false;
    }
    Click(hovered);
    return Solved;
}

void TracedFigure::Click(int point)
{
    Play(kvt::Format(Own.ClickSound, point + 1).c_str());
    const LineFigure::Result result = Stroke.Click(point);
    FollowStroke();
    Solved = result == LineFigure::Result::Complete;
    if (result == LineFigure::Result::Stuck)
    {
        StuckFor = 0;
        Play(L"B37_Error");
    }
}

void TracedFigure::Fade(float dt)
{
    *StuckFor += dt;
    *StuckFor < FadeSeconds ? SetAlpha(1 - *StuckFor / FadeSeconds) : Wipe();
}

void TracedFigure::SetAlpha(float alpha) const
{
    const auto set = [alpha](const SPiece& piece) { piece.SetAlpha(alpha); };
    std::ranges::for_each(Points, set);
    std::ranges::for_each(Lines, set);
}

void TracedFigure::FollowStroke()
{
    for (int i = 0; SLinePoint & point : Points)
    {
        point.Marked = Stroke.IsLit(i++);
    }
    for (int i = 0; SLineSegment & line : Lines)
    {
        line.Shown = Stroke.IsDrawn(i++);
    }
}

void TracedFigure::Render() const
{
    std::ranges::for_each(Lines, StuckFor ? &SLineSegment::RenderRed : &SLineSegment::RenderIfShown);
    std::ranges::for_each(Points, StuckFor ? &SLinePoint::RenderRed : &SLinePoint::Render);
    if (Solved)
    {
        std::ranges::for_each(Lines, &SLineSegment::RenderGreen);
    }
}
