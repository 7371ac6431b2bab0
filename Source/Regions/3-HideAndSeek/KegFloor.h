#pragma once

#include "Tavo/Math/Math.h"

#include <array>

// The rules of the cellar: kegs lie on its floor as rectangles. Each slides along its own length, and never into
// another or out of its lane. Kegs count from 0; the first one is the tar.
class KegFloor
{
public:
    static constexpr int Count = 7, Tar = 0;

    struct SRange
    {
        float Low = 0, High = 0;

        bool Overlaps(const SRange& other) const { return Low < other.High && other.Low < High; }
    };
    struct SOutline
    {
        SRange X, Z;
        bool AlongX = true;
        SRange Lane; // what it may use of its axis
    };

    explicit KegFloor(const std::array<SOutline, Count>& kegs) : Kegs(kegs) {}
    KegFloor() = default;

    kvtmath::Vec3 Slide(int keg, const kvtmath::Vec3& pull); // answers how far it has come
    bool IsWayOutClear() const;                              // nothing lies to the right of the tar

private:
    bool CanStep(const SOutline& keg, float step) const;

    std::array<SOutline, Count> Kegs;
};
