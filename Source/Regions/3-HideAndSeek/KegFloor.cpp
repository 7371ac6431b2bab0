/*
 * Moves kegs over the floor in small checked steps: Slide shifts one along its axis for as long as
 * CanStep finds its lane and neighbours free, and IsWayOutClear tests the tar's exit.
 */
#include "Regions/3-HideAndSeek/KegFloor.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

// In steps of at most one unit, so that no keg is jumped over. The last step is a whole one too.
Vec3 KegFloor::Slide(int keg, const Vec3& pull)
{
    SOutline& moved = Kegs[keg];
    SRange& along = moved.AlongX ? moved.X : moved.Z;
    const float wanted = moved.AlongX ? pull.x : pull.z;
    const float step = std::clamp(wanted, -1.f, 1.f);
    float way = 0;
    // A pull of 2.5 takes steps of 1 and comes to 3; a pull of 0 never enters the loop.
    while (std::abs(way) < std::abs(wanted) && CanStep(moved, step)) // its lane ends the longest pull
    {
        along = {along.Low + step, along.High + step};
        way += step;
    }
    return moved.AlongX ? Vec3{way, 0, 0} : Vec3{0, 0, way};
}

bool KegFloor::CanStep(const SOutline& keg, float step) const
{
    const auto along = keg.AlongX ? &SOutline::X : &SOutline::Z, across = keg.AlongX ? &SOutline::Z : &SOutline::X;
    const SRange& own = keg.*along;
    const auto blocks = [&](const SOutline& other) {
        const SRange& its = other.*along;
        // The strict comparisons keep a keg from blocking itself, since Kegs holds it too.
        const bool ahead = step > 0 ? own.Low < its.Low && its.Low < own.High + step
                                    : own.Low + step < its.High && its.High < own.High;
        return ahead && (keg.*across).Overlaps(other.*across);
    };
    const bool inLane = step > 0 ? own.High + step < keg.Lane.High : own.Low + step > keg.Lane.Low;
    return inLane && std::ranges::none_of(Kegs, blocks);
}

bool KegFloor::IsWayOutClear() const
{
    const SOutline& tar = Kegs[Tar];
    // The tar is no obstacle to itself, as its X.High is not greater than its own.
    return std::ranges::none_of(Kegs,
                                [&](const SOutline& keg) { return keg.X.High > tar.X.High && keg.Z.Overlaps(tar.Z); });
}
