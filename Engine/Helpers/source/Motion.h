#pragma once

#include "Tavo/Math/Math.h"

// How things move from one place to another: shared by puzzles, windows, panel and effects. Whoever moves something
// steps it once a frame and puts it where Place says.

float EaseCos(float t); // slow at both ends
// From a to b, slow at both ends, on an arc that lifts all three axes.
kvtmath::Vec3 GetArcPosition(const kvtmath::Vec3& a, const kvtmath::Vec3& b, float t);
void Approach(float& value, float target, float step); // never past the target

enum class Path
{
    Straight,
    Eased,
    Arc
};

// Whatever takes its time: a turn, a fade, a pause.
class Timer
{
public:
    void Start(float rate); // so many in a second

    bool Step(float dt); // true in the step that ends it
    bool Running() const { return Runs; }
    float T() const { return Progress; }   // 0 to 1, never eased
    float Over() const { return Surplus; } // seconds left when it ended: what follows begins with them

private:
    float Duration = 0, Elapsed = 0; // seconds
    float Progress = 0, Surplus = 0;
    bool Runs = false;
};

// From one place to another in a fixed time. T also serves the turns and fades that go with it.
class Flight : public Timer
{
public:
    // rate: flights a second. hop lifts the way: a quarter of distance x hop in its middle.
    void Start(const kvtmath::Vec3& from, const kvtmath::Vec3& to, float rate, Path path = Path::Straight,
               float hop = 0);
    // speed: units a second, in x and z. A way of length 0 arrives with the first step.
    void StartSpeed(const kvtmath::Vec3& from, const kvtmath::Vec3& to, float speed);

    kvtmath::Vec3 Place() const; // exactly the target once it has arrived

private:
    kvtmath::Vec3 From, To;
    Path Way = Path::Straight;
    float Hop = 0;
};
