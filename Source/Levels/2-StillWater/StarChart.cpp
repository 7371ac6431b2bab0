#include "Levels/2-StillWater/StarChart.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cctype>
#include <string_view>

using kvtmath::QuarterTurn;
using kvtmath::Vec3;

namespace {

constexpr float BoardLeft = -382, BoardTop = 382, Cell = 86;
constexpr float TurnRate = 5; // quarters a second

constexpr std::array<int, StarChart::Count> StartQuarters{
    0, 3, 2, 1, 3, 1, 3, 2, 0, //
    3, 1, 1, 1, 3, 3, 1, 3, 2, //
    1, 2, 3, 3, 3, 3, 3, 1, 3, //
    2, 0, 3, 2, 0, 1, 2, 0, 2, //
    1, 1, 2, 1, 2, 3, 3, 2, 3, //
    3, 3, 2, 1, 3, 1, 1, 2, 3, //
    0, 2, 3, 1, 2, 1, 3, 1, 0,
};

// From 1, as in the drawing: discs that look the same after any quarter, and after half a turn.
constexpr int PlainStars[] = {1, 9, 29, 32, 35, 55, 63}, EvenSwells[] = {58, 60};

// Which figure a disc belongs to. A capital: it can be seen there.
constexpr std::string_view Letters = "wkhtbf";
constexpr std::string_view Figures = ".wwWkKkh."
                                     "WWWWKKhHH"
                                     "wWWkKkHHh"
                                     "w.wk.kh.h"
                                     "TTTbBBfHf"
                                     "TTTbBBfFF"
                                     ".ttbbbff.";
static_assert(Letters.size() == StarChart::FigureCount && Figures.size() == StarChart::Count);

constexpr int WaveBegin = 1, WaveEnd = 8; // between the corners of the first row

bool ShowsFigure(int circle, int figure)
{
    return Figures[circle] == std::toupper(Letters[figure]);
}

}

StarChart::StarChart()
{
    for (int i = 0; i < Count; i++)
    {
        Circles[i].Quarter = StartQuarters[i];
    }
}

std::optional<int> StarChart::FindCircleAt(const Vec3& place)
{
    const float column = (place.x - BoardLeft) / Cell, row = (BoardTop - place.z) / Cell;
    if (column <= 0 || row <= 0 || column >= Columns || row >= Rows)
    {
        return {};
    }
    return int(column) + Columns * int(row);
}

void StarChart::TurnQuarter(int circle, int by)
{
    Circles[circle] = {(Circles[circle].Quarter + by + 4) % 4, float(by)};
}

void StarChart::AdvanceTurns(float dt)
{
    for (SChipCircle& circle : Circles)
    {
        Approach(circle.TurnLeft, 0, TurnRate * dt);
    }
}

int StarChart::TurnTowardsHome()
{
    return TurnTowards({});
}

int StarChart::TurnTowardsStart()
{
    return TurnTowards(StartQuarters);
}

int StarChart::TurnTowards(const Quarters& goal)
{
    int begun = 0;
    for (int i = 0; i < Count; i++)
    {
        if (Circles[i].TurnLeft == 0 && Circles[i].Quarter != goal[i])
        {
            TurnQuarter(i);
            begun++;
        }
    }
    return begun;
}

int StarChart::TurnFollowers()
{
    int begun = 0;
    for (int i = 0; i < Count; i++)
    {
        if (IsFixed(i) && Circles[i].TurnLeft == 0 && !IsRight(i))
        {
            TurnQuarter(i);
            begun++;
        }
    }
    return begun;
}

std::optional<int> StarChart::FinishFigure()
{
    for (int figure = 0; figure < FigureCount; figure++)
    {
        bool whole = !Finished[figure];
        for (int i = 0; i < Count && whole; i++)
        {
            whole = !ShowsFigure(i, figure) || IsRight(i);
        }
        if (whole)
        {
            Finished[figure] = true;
            return figure;
        }
    }
    return {};
}

bool StarChart::StartWave()
{
    if (WaveRuns)
    {
        return false;
    }
    for (int i = WaveBegin; i + 1 < WaveEnd; i++)
    {
        WaveRuns |= IsRight(i) && IsRight(i + 1);
    }
    return WaveRuns;
}

void StarChart::ForgetFigures()
{
    Finished = {};
    WaveRuns = false;
}

std::optional<int> StarChart::FindLastFigure() const
{
    const auto open = std::ranges::find(Finished, false);
    return std::ranges::count(Finished, false) == 1 ? std::optional(int(open - Finished.begin())) : std::nullopt;
}

bool StarChart::IsFixed(int circle) const
{
    if (WaveRuns && circle >= WaveBegin && circle < WaveEnd)
    {
        return true;
    }
    const size_t figure = Letters.find(char(std::tolower(Figures[circle])));
    return figure != std::string_view::npos && Finished[figure];
}

bool StarChart::IsRight(int circle) const
{
    return Circles[circle].RestsAt(0) || std::ranges::count(PlainStars, circle + 1) ||
           (Circles[circle].RestsAt(2) && std::ranges::count(EvenSwells, circle + 1));
}

bool StarChart::IsSolved() const
{
    for (int i = 0; i < Count; i++)
    {
        if (!IsRight(i))
        {
            return false;
        }
    }
    return true;
}

bool StarChart::IsAtStart() const
{
    return std::ranges::equal(Circles, StartQuarters, &SChipCircle::RestsAt);
}

float StarChart::GetAngle(int circle) const
{
    return (float(Circles[circle].Quarter) - Circles[circle].TurnLeft) * QuarterTurn;
}
