#pragma once

#include "Tavo/Math/Math.h"

#include <functional>
#include <vector>

namespace kvtgame {
class CStaticObject3D;
}

// Dust that is wiped away wherever a mop or a cloth goes. It is one picture on a fine net, and thins out point by
// point.
class DustCoat
{
public:
    DustCoat() = default;
    using FCounts = std::function<bool(const kvtmath::Vec3&)>; // whether somebody can see dust there, and reach it
    DustCoat(kvtgame::CStaticObject3D* model, const FCounts& counts); // null: there is none

    void Wipe(const kvtmath::Vec3& from, const kvtmath::Vec3& to, float radius);
    void Step(float dt); // what has been wiped fades

    kvtmath::Vec3 FindNearest(const kvtmath::Vec3& place) const; // that place, if nothing is left
    float GetLeft() const;                                       // 0 to 1, of what counts

private:
    struct SPoint
    {
        kvtmath::Vec3 Place;
        bool Counts;
        bool Wiped = false;
        float Amount = 1;
    };

    kvtgame::CStaticObject3D* Model = nullptr;
    std::vector<SPoint> Points; // as the model's vertices
};
