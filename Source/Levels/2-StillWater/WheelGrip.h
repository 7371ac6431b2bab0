#pragma once

#include "Levels/SceneKit/Puzzle.h"

// A wheel in her hand, which moves something along x or z. She may lead its rim round the hub, as one turns a wheel,
// or pull at it as at a rope: it finds out which, and counts from where she took it either way.
class WheelGrip
{
public:
    WheelGrip() = default;
    // whole: as much as one turn of the wheel gives. Counter-clockwise is right, or up.
    WheelGrip(bool alongX, const kvtmath::Vec3& hub, const kvtmath::Vec3& at, float whole);

    float Follow(const kvtmath::Vec3& at); // what she has given it since the last call; a pull gives its length

private:
    enum class EWay
    {
        Unknown, // counts as a pull
        Pulled,
        Turned
    };
    void FindOut(const kvtmath::Vec3& at, float along, float across);

    bool AlongX = false;
    kvtmath::Vec3 Hub, Taken;
    float Whole = 0;
    TurnDrag Drag{};
    EWay Way = EWay::Pulled;
    float Turn = 0;  // radians
    float Given = 0; // in all
};
