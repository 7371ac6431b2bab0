#pragma once

#include "Tavo/Math/Math.h"

#include <vector>

namespace kvtgame {
class CStaticObject3D;
}

// Dust that is wiped away wherever a mop goes. It is one picture on a fine net, and thins out point by point.
class DustCoat
{
public:
    DustCoat() = default;
    explicit DustCoat(kvtgame::CStaticObject3D* model); // null: there is none

    void Wipe(const kvtmath::Vec3& from, const kvtmath::Vec3& to, float radius);
    void Step(float dt); // what has been wiped fades

    kvtmath::Vec3 FindNearest(const kvtmath::Vec3& place) const; // that place, if nothing is left
    float GetLeft() const;                                       // 0 to 1, of what the narrowest window shows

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
