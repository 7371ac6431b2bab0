#pragma once

#include "Support/Plane.h"

#include <array>
#include <vector>

class CElement;

// Values that a drawing gives for some moments, and the way from each to the next: even between two, without a jolt at
// those in the middle. What stands still for a while has the same value twice. Before the first moment the first value
// holds, after the last the last.
class CTrack
{
public:
    CTrack() = default;
    CTrack(const CElement& element, const char* attribute, std::size_t values); // "time value ..., time value ..."

    void Repeat(double seconds); // the last moment leads to the first again
    double Get(double time, std::size_t value, double missing) const;
    double GetLargest(double missing) const;

private:
    struct SMoment
    {
        double Time = 0;
        std::array<double, 2> Values{};
    };
    double GetSlope(std::size_t from, std::size_t value) const; // from this moment to the next
    double GetPace(std::size_t moment, std::size_t value) const;

    std::vector<SMoment> Moments;
    bool Closed = false;
};

struct SPose
{
    Transform Place; // from where it was drawn to where it is
    double Strength; // 0: not to be seen
};

// How a part of a shot moves: off its place, about its pivot, in its size and strength. It may be many that follow one
// another, such as sparks, each a little different.
class CMotion
{
public:
    CMotion(const CElement& element, std::size_t lot); // with another lot chance falls differently

    static bool IsIn(const CElement& element);

    std::vector<SPose> GetPoses(double time) const; // one for each copy; seconds since the shot began
    double GetLargest() const;                      // how much larger than drawn it becomes

private:
    SPose GetPose(double time, int copy) const;

    CTrack Shift, Turn, Stretch, Strength;
    Transform ToDrawing;
    Point Pivot;
    std::size_t Lot = 0;
    double Loop = 0; // seconds; 0: its motion is not repeated
    int Copies = 1;
    double Delay = 0;               // of each copy against the one before
    std::array<double, 4> Chance{}; // how much each copy may differ: x, y, degrees, part of its size
};
