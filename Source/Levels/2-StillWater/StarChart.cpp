#include "Levels/2-StillWater/StarChart.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>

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

void StarChart::TurnQuarter(int circle)
{
    Circles[circle] = {(Circles[circle].Quarter + 1) % 4, 1};
}

void StarChart::AdvanceTurns(float dt)
{
    for (SChipCircle& circle : Circles)
    {
        Approach(circle.TurnLeft, 0, TurnRate * dt);
    }
}

bool StarChart::TurnTowardsHome()
{
    return TurnTowards({});
}

bool StarChart::TurnTowardsStart()
{
    return TurnTowards(StartQuarters);
}

bool StarChart::TurnTowards(const Quarters& goal)
{
    bool any = false;
    for (int i = 0; i < Count; i++)
    {
        if (Circles[i].TurnLeft == 0 && Circles[i].Quarter != goal[i])
        {
            TurnQuarter(i);
            any = true;
        }
    }
    return any;
}

bool StarChart::IsSolved() const
{
    for (int i = 0; i < Count; i++)
    {
        const bool looksRight = Circles[i].RestsAt(0) || std::ranges::count(PlainStars, i + 1) ||
                                (Circles[i].RestsAt(2) && std::ranges::count(EvenSwells, i + 1));
        if (!looksRight)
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
