#pragma once

#include <bitset>
#include <vector>

// The rules of sounding the hull: a net of circles and sticks, of which only the last two tapped circles, their sticks
// and their neighbours are seen. Only the thin spot has nothing but tinks round it. Circles and sticks count from 0.
class HullNet
{
public:
    static constexpr int CircleCount = 56, StickCount = 134;
    static constexpr int KnockCount = 4;
    static constexpr int FirstCircle = 7, ThinSpot = 47;
    static constexpr int Gap = 39; // no circle has this number

    void Tap(int circle); // one of the last two changes nothing

    bool ShowsCircle(int circle) const;
    bool ShowsStick(int stick) const;
    bool IsSelected(int circle) const; // one of the last two
    bool HasHeard(int circle) const { return Heard[circle]; }
    static int GetKnock(int circle);    // 1 thud, 2 tock, 3 tink, 4 clank; the thin spot has none
    static bool IsOnlyDamp(int circle); // the planks sweat there too, as at the thin spot

private:
    std::vector<int> Selection; // at most two, the older first
    std::bitset<CircleCount> Heard;
};
