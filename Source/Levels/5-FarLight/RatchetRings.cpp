#include "Levels/5-FarLight/RatchetRings.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::Degree;
using kvtmath::FullTurn;

namespace {

constexpr float HomeWindow = 10 * Degree;

float Wrap(float angle)
{
    return angle - FullTurn * std::floor(angle / FullTurn);
}

}

RatchetRings::RatchetRings() : Angles{45 * Degree, 135 * Degree, 105 * Degree} {}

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
    return std::ranges::all_of(Angles,
                               [](float angle) { return angle < HomeWindow || angle >= FullTurn - HomeWindow; });
}
