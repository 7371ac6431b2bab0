#pragma once

#include "Tavo/Math/Angles.h"

#include <array>

// The works of the honey door, like those of a safe: a disc and the two wheels round it. Only the disc is turned by
// hand. A catch on it runs in a groove of the wheel round it and takes that along at either end, and so on outwards. So
// the outermost is brought home first; each turn back then leaves one more of them where it stands.
class CatchWheels // as they stand at the start
{
public:
    static constexpr int Count = 3; // from the middle outwards

    // Radians, counter-clockwise. Home is 0, or any whole turn: the outermost stays within half a turn of 0.
    float GetAngle(int wheel) const { return Angles[wheel]; }
    void Turn(float angle); // the disc

    bool AreHome() const;
    bool AgreeWithEachOther() const; // whichever way up

private:
    std::array<float, Count> Angles{240 * kvtmath::Degree, 190 * kvtmath::Degree, 120 * kvtmath::Degree};
};
