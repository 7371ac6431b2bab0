#pragma once

#include "Tavo/Math/Math.h"

namespace kvtgame {

// Looks at the scene. The default one sees the design area from the front: x right, z up, greater y nearer. The view is
// left-handed: right = up x direction.
class CCamera
{
public:
    int Type = 0;                  // 0 orthographic, 1 perspective
    float FovX = 1024, FovY = 768; // width and height of the view: everywhere (0), at the near plane (1)
    float Near = 0.1f, Far = 1110;
    kvtmath::Vec3 Position{0, 1010, 0};
    kvtmath::Vec3 Direction{0, -1, 0};
    kvtmath::Vec3 Up{0, 0, 1};
    kvtmath::Mat4 View, Projection;

    void Update(); // works out both matrices
};

}
