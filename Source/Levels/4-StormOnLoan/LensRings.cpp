#include "Levels/4-StormOnLoan/LensRings.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <vector>

using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

constexpr Vec3 ClockPoints[LensRings::BeamCount] = {
    {10, 0, 374}, {151, 0, 332},   {259, 0, 228},  {298, 0, 78},  {261, 0, -65},  {153, 0, -171},
    {8, 0, -210}, {-137, 0, -171}, {-245, 0, -63}, {-285, 0, 84}, {-246, 0, 230}, {-138, 0, 337},
};

struct SRing
{
    int StartHour;
    float Tolerance;         // radians beside an hour at which its lenses still catch the beams
    std::vector<int> Lenses; // hours after the one at which it points
};
const SRing RingTable[LensRings::RingCount] = {
    {7, 0.22f, {1, 4, 7}}, {1, 0.17f, {2, 6, 9, 11}}, {9, 0.11f, {0, 1, 4, 7, 8, 10}}};

constexpr float WinTolerance = 0.2f;

}

LensRings::LensRings(const Vec3& centre) : Centre(centre)
{
    for (int ring = 0; ring < RingCount; ring++)
    {
        Angles[ring] = GetWayTo(ring, RingTable[ring].StartHour);
    }
}

float LensRings::GetWayTo(int ring, int hour) const
{
    const float angle = kvtmath::SignedAngle2D({0, 0, 1}, ClockPoints[hour] - Centre);
    return std::remainder(angle - Angles[ring], FullTurn);
}

int LensRings::GetBeamEnd(int beam) const
{
    for (int ring = 0; ring < RingCount; ring++)
    {
        for (const int lens : RingTable[ring].Lenses)
        {
            if (std::abs(GetWayTo(ring, (beam - lens + BeamCount) % BeamCount)) <= RingTable[ring].Tolerance)
            {
                return ring;
            }
        }
    }
    return RingCount;
}

bool LensRings::IsSolved() const
{
    return std::ranges::all_of(std::views::iota(0, RingCount),
                               [this](int ring) { return std::abs(GetWayTo(ring, 0)) < WinTolerance; });
}

int LensRings::CountLenses(int ring)
{
    return int(RingTable[ring].Lenses.size());
}
