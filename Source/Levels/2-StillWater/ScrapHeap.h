#pragma once

#include "Tavo/Math/Math.h"

#include <vector>

// What lies on what in the chandler's scrap. A thing can be lifted when nothing lies on it any more.
class ScrapHeap
{
public:
    void Put(int thing, const kvtmath::Vec3& place); // on top
    void Lift(int thing);
    bool LiesFree(int thing) const; // false also for what is not in the heap
    std::vector<int> GetFromBelow() const;

    // Where a thing comes to rest that falls from there: at the height at which it lay before, but on the slope.
    static kvtmath::Vec3 GetLanding(const kvtmath::Vec3& from, float height);

private:
    struct SThing
    {
        int Number;
        kvtmath::Vec3 Place;
    };

    std::vector<SThing> Things; // from below
};
