#include "Regions/4-StormOnLoan/CatchWheels.h"

#include <algorithm>
#include <cmath>

using namespace kvtmath;

namespace {

constexpr float Tolerance = 8 * Degree;

// How far a catch can leave the place in its groove that it has when both wheels are at home. The drawing shows them.
constexpr struct
{
    float Back, Ahead;
} Grooves[] = {{98 * Degree, 52 * Degree}, {45 * Degree, 90 * Degree}};

bool IsNear(float a, float b)
{
    return std::abs(std::remainder(a - b, FullTurn)) < Tolerance;
}

}

void CatchWheels::Turn(float angle)
{
    Angles[0] += angle;
    for (int i = 1; i < Count; i++)
    {
        const auto& groove = Grooves[i - 1];
        Angles[i] = std::clamp(Angles[i], Angles[i - 1] - groove.Ahead, Angles[i - 1] + groove.Back);
    }
    const float wholeTurns = FullTurn * std::round(Angles.back() / FullTurn);
    for (float& wheel : Angles)
    {
        wheel -= wholeTurns;
    }
}

bool CatchWheels::AreHome() const
{
    return AgreeWithEachOther() && IsNear(Angles[0], 0);
}

bool CatchWheels::AgreeWithEachOther() const
{
    return std::ranges::all_of(Angles, [this](float angle) { return IsNear(angle, Angles[0]); });
}
