#pragma once

#include <array>

// Three rings, counted from the inside. Wedge n sits on ring n and drops into the notch of the next ring when both
// stand at one angle. It grips one way only: turned forwards (counter-clockwise) a ring pushes those outside it along,
// turned backwards those inside it.
class RatchetRings
{
public:
    static constexpr int Count = 3;

    RatchetRings();

    bool Turn(int ring, float by); // radians; true: a wedge has clicked

    float GetAngle(int ring) const { return Angles[ring]; } // 0 up to a whole turn
    bool IsEngaged(int wedge) const { return Engaged[wedge]; }
    bool IsNearHome() const;

private:
    bool Meets(int ring, int other, float by) const;

    std::array<float, Count> Angles;
    std::array<bool, Count - 1> Engaged{};
};
