#pragma once

#include <array>

// Three rings, counted from the inside. Wedge n sits on ring n and drops into the notch of the next ring when they
// meet. It grips one way only: turned forwards (counter-clockwise) a ring pushes those outside it along, turned
// backwards those inside it. Rings that hold each other are never all at home, so she has to bring each there the way
// on which it drags nothing along: the middle one first, then the inner one backwards and the outer one forwards.
class RatchetRings
{
public:
    static constexpr int Count = 3;

    RatchetRings();

    bool Turn(int ring, float by); // radians; true: a wedge has clicked

    float GetAngle(int ring) const; // 0 up to a whole turn; 0: at home
    bool IsEngaged(int wedge) const { return Engaged[wedge]; }
    bool IsNearHome() const;

private:
    bool Meets(int ring, int other, float by) const;

    std::array<float, Count> Angles; // where they are the same, wedge and notch meet
    std::array<bool, Count - 1> Engaged{};
};
