#pragma once

#include "Tavo/Math/Math.h"

#include <array>

// The rules of the compass: a magnet on each side of a ball either pulls or pushes it.
class MagnetField
{
public:
    enum ESide
    {
        Left,
        Down,
        Top,
        Right,
        Count
    };

    void Flip(int side) { Attracting[side] = !Attracting[side]; }
    bool Attracts(int side) const { return Attracting[side]; }
    kvtmath::Vec3 GetRest(const kvtmath::Vec3& centre) const; // of the ball
    bool IsBalanced() const { return Attracts(Left) == Attracts(Right) && Attracts(Down) == Attracts(Top); }

private:
    std::array<bool, Count> Attracting{false, true, false, true};
};
