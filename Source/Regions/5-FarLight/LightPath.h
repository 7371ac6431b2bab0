#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Math.h"

#include <span>
#include <vector>

// The way of a candle's light through the clockwork: each splinter of glass throws it on from its face and stops it
// with its back. It ends there, on a thing, or on the frame of the picture.
class LightPath
{
public:
    struct Splinter
    {
        kvtmath::Vec3 Place; // of its middle
        kvtmath::Vec3 Face;  // which way its face looks; of length 1
    };

    LightPath() = default;
    LightPath(const kvtmath::Vec3& flame, const kvtmath::Vec3& aim, std::span<const Splinter> splinters,
              std::span<const kvtmath::Vec3> things);

    const std::vector<kvtmath::Vec3>& GetCorners() const { return Corners; } // the flame is the first
    int GetThing() const { return Thing; }                                   // on which it falls, or None

private:
    std::vector<kvtmath::Vec3> Corners;
    int Thing = kvt::None;
};
