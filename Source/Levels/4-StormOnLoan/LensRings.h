#pragma once

#include "Tavo/Math/Math.h"

#include <array>

// The rules of the drying lamp: three rings round a flame, from the inner one outwards, and twelve beams that are
// numbered as the hours of a clock, 0 at the top. A beam ends at the first lens in its way.
class LensRings
{
public:
    static constexpr int RingCount = 3, BeamCount = 12;

    explicit LensRings(const kvtmath::Vec3& centre = {}); // as they stand at the start

    float GetAngle(int ring) const { return Angles[ring]; } // radians, counter-clockwise from the top
    void SetAngle(int ring, float angle) { Angles[ring] = angle; }
    float GetWayTo(int ring, int hour) const; // the shorter turn

    int GetBeamEnd(int beam) const; // a ring; RingCount: it passes them all
    bool IsSolved() const;
    static int CountLenses(int ring);

private:
    kvtmath::Vec3 Centre;
    std::array<float, RingCount> Angles{};
};
