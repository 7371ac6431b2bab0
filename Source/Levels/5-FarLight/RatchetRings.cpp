#include "Levels/5-FarLight/RatchetRings.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::Degree;
using kvtmath::FullTurn;

namespace {

constexpr float HomeWindow = 10 * Degree;
// From here the short way home of the inner ring, and of the outer one, takes the middle one along.
constexpr std::array Starts{260 * Degree, 135 * Degree, 105 * Degree};
constexpr std::array Homes{0 * Degree, 300 * Degree, 240 * Degree}; // the notches are drawn to fit

float Wrap(float angle)
{
    return angle - FullTurn * std::floor(angle / FullTurn);
}

}

RatchetRings::RatchetRings()
{
    std::ranges::transform(Starts, Homes, Angles.begin(), [](float start, float home) { return Wrap(start + home); });
}

float RatchetRings::GetAngle(int ring) const
{
    return Wrap(Angles[ring] - Homes[ring]);
}

bool RatchetRings::Meets(int ring, int other, float by) const
{
    const float ahead = Angles[other] - Angles[ring];
    return Wrap(by > 0 ? ahead : -ahead) <= std::abs(by);
}

// Rings that go along stand at exactly one angle, so they meet again in every frame: nothing has to remember who
// carries whom.
bool RatchetRings::Turn(int ring, float by)
{
    if (by == 0)
    {
        return false;
    }
    const auto before = Engaged;
    const auto exists = [](int index) { return index >= 0 && index < Count; };
    const int step = by > 0 ? 1 : -1;

    if (const int behind = ring - step; exists(behind)) // the innermost wedge clicks as it slips past its notch
    {
        Engaged[std::min(ring, behind)] = ring == 0 && Meets(ring, behind, by);
    }
    int last = ring;
    for (; exists(last + step) && Meets(last, last + step, by); last += step)
    {
        Angles[last + step] = Angles[ring];
        Engaged[std::min(last, last + step)] = true;
    }
    std::fill(Angles.begin() + std::min(ring, last), Angles.begin() + std::max(ring, last) + 1,
              Wrap(Angles[ring] + by));
    return Engaged != before;
}

bool RatchetRings::IsNearHome() const
{
    const auto isNear = [this](int ring) { return std::abs(std::remainder(GetAngle(ring), FullTurn)) < HomeWindow; };
    return isNear(0) && isNear(1) && isNear(2);
}
