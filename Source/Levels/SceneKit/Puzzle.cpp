#include "Levels/SceneKit/Puzzle.h"

#include "Levels/SceneKit/Pieces.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>

using kvt::None;
using kvtmath::FullTurn;

// ---- CodeEntry

bool CodeEntry::Toggle(int button)
{
    if (std::erase(Down, button) > 0)
    {
        return false;
    }
    Down.push_back(button);
    return true;
}

bool CodeEntry::Has(int button) const
{
    return kvt::Find(Down, button);
}

bool CodeEntry::SameOrder(std::span<const int> code) const
{
    return std::ranges::equal(Down, code);
}

bool CodeEntry::SameSet(std::span<const int> code) const
{
    return std::ranges::is_permutation(Down, code);
}

bool CodeEntry::PrefixOk(std::span<const int> code) const
{
    return CountRight(code) == Count();
}

int CodeEntry::CountRight(std::span<const int> code) const
{
    return int(std::ranges::mismatch(Down, code).in1 - Down.begin());
}

// ---- Tries and turns

bool FreeTries::Take(bool active)
{
    if (active || Left == 0)
    {
        return active;
    }
    Left--;
    return true;
}

void LookRing::Turn(int by)
{
    if (const int count = int(Looks.size()))
    {
        Shown = ((Shown + by) % count + count) % count;
    }
}

void LookRing::Render(float glow) const
{
    if (Shown >= 0 && Shown < std::ssize(Looks))
    {
        DrawGlowing(Looks[Shown], glow);
    }
}

void StepTurn::Turn()
{
    Step = (Step + 1) % Steps;
}

float StepTurn::Angle(float t) const
{
    return (float(Step) + t) * FullTurn / float(Steps);
}

float TurnDrag::Delta(const kvtmath::Vec3& centre, const kvtmath::Vec3& at)
{
    if (kvtmath::Distance2D(centre, at) == 0) // no direction: the turn goes on from the last one
    {
        return 0;
    }
    const kvtmath::Vec3 before = std::exchange(Last, at - centre);
    return kvtmath::SignedAngle2D(before, Last);
}

// ---- LineFigure

LineFigure::LineFigure(int points, std::span<const std::pair<int, int>> lines) : Points(points)
{
    for (const auto& [a, b] : lines)
    {
        Lines.push_back({a, b});
    }
}

int LineFigure::FindLineTo(int point) const
{
    return kvt::IndexIf(Lines, [&](const SLine& line) {
        return !line.Drawn && std::minmax(line.A, line.B) == std::minmax(StrokeEnd, point);
    });
}

bool LineFigure::CanClick(int point) const
{
    return StrokeEnd == None ? point >= 0 && point < Points : FindLineTo(point) != None;
}

LineFigure::Result LineFigure::Click(int point)
{
    if (!CanClick(point))
    {
        return Result::None;
    }
    const int line = FindLineTo(point);
    StrokeEnd = point;
    if (line == None)
    {
        return Result::Point;
    }
    Lines[line].Drawn = true;
    if (std::ranges::all_of(Lines, &SLine::Drawn))
    {
        return Result::Complete;
    }
    const auto leadsOn = [point](const SLine& one) { return !one.Drawn && one.Ends(point); };
    return std::ranges::any_of(Lines, leadsOn) ? Result::Line : Result::Stuck;
}

void LineFigure::Clear()
{
    StrokeEnd = None;
    for (SLine& line : Lines)
    {
        line.Drawn = false;
    }
}

void LineFigure::ShowAll()
{
    StrokeEnd = Lines.empty() ? None : Lines.back().B;
    for (SLine& line : Lines)
    {
        line.Drawn = true;
    }
}

bool LineFigure::IsLit(int point) const
{
    const auto reaches = [point](const SLine& line) { return line.Drawn && line.Ends(point); };
    return point >= 0 && (point == StrokeEnd || std::ranges::any_of(Lines, reaches));
}

bool LineFigure::IsDrawn(int line) const
{
    return line >= 0 && line < std::ssize(Lines) && Lines[line].Drawn;
}
