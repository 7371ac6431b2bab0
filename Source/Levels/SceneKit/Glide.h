#pragma once

#include <algorithm>
#include <cmath>

// A number that takes a second to reach its target. A new target replaces the old one, from where the number stands.
class Glide
{
public:
    explicit Glide(float at = 0) : From(at), To(at) {}

    void MoveTo(float target)
    {
        From = Get();
        To = target;
        Time = 0;
    }
    void Step(float dt) { Time = std::min(Time + dt, 1.f); }

    bool IsMoving() const { return Time < 1; }
    float Get() const { return std::lerp(From, To, Time); }

private:
    float From, To;
    float Time = 1;
};
