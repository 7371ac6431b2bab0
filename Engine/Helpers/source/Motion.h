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

// From one place to another in a fixed time. A flight is also the flag that an animation runs, and the progress of
// anything else that takes its time.
class Flight
{
public:
    // rate: flights a second. hop lifts the way: a quarter of distance x hop in its middle.
    void Start(const kvtmath::Vec3& from, const kvtmath::Vec3& to, float rate, Path path = Path::Straight,
               float hop = 0);
    // speed: units a second, in x and z. A way of length 0 arrives with the first step.
    void StartSpeed(const kvtmath::Vec3& from, const kvtmath::Vec3& to, float speed);

    bool Step(float dt);         // true in the step that arrives
    kvtmath::Vec3 Place() const; // exactly the target once it has arrived
    bool Running() const { return Moving; }
    float T() const { return Progress; }   // 0 to 1, never eased: turns, fades and pictures that go with it
    float Over() const { return Surplus; } // seconds left when it arrived: the next leg begins with them

private:
    kvtmath::Vec3 From, To;
    Path Way = Path::Straight;
    float Hop = 0;
    float Duration = 0, Elapsed = 0; // seconds
    float Progress = 0, Surplus = 0;
    bool Moving = false;
};
