#pragma once

#include "Tavo/Math/Math.h"

#include <vector>

namespace kvtcore {
class CHitMesh;
}

// The light that falls on a zone under the pointer: a soft warm pool that follows the outline of its hit mesh. It
// shines on the picture and covers nothing, so what lies there keeps its colours and its shadows.
class CZoneLight
{
public:
    explicit CZoneLight(const kvtcore::CHitMesh& mesh);
    void Render(const kvtmath::Mat4& place, float strength) const; // 0 to 1

private:
    struct SCorner
    {
        kvtmath::Vec3 Place;
        float Light;
    };
    std::vector<SCorner> Corners; // three for each triangle
};
