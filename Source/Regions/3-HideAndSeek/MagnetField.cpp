#include "Regions/3-HideAndSeek/MagnetField.h"

using kvtmath::Vec3;

Vec3 MagnetField::GetRest(const Vec3& centre) const
{
    constexpr float Pull = 34; // of one magnet, in units of the scene
    constexpr float Roll = 10; // the bowl leans: a ball that goes up or to the left goes this much further
    const auto pull = [&](ESide side) { return Attracts(side) ? Pull : -Pull; };

    Vec3 rest{centre.x + pull(Right) - pull(Left), 0, centre.z + pull(Top) - pull(Down)};
    rest.z += rest.z > 30 ? Roll : 0;
    rest.x -= rest.x < 0 ? Roll : 0;
    return rest;
}
