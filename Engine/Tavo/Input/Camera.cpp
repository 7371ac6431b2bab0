#include "Tavo/Input/Camera.h"

namespace kvtgame {

void CCamera::Update()
{
    using namespace kvtmath;
    const Vec3 forward = Normalize(Direction);
    const Vec3 right = Normalize(Cross(Up, forward));
    const Vec3 up = Cross(forward, right);
    View = {{right.x, up.x, forward.x, 0, //
             right.y, up.y, forward.y, 0, //
             right.z, up.z, forward.z, 0, //
             -Dot(Position, right), -Dot(Position, up), -Dot(Position, forward), 1}};

    const float depth = Far - Near;
    Projection = {};
    if (Type == 0)
    {
        Projection.m[0] = 2 / FovX;
        Projection.m[5] = 2 / FovY;
        Projection.m[10] = 2 / depth;
        Projection.m[14] = -(Far + Near) / depth;
        return;
    }
    Projection.m[0] = 2 * Near / FovX;
    Projection.m[5] = 2 * Near / FovY;
    Projection.m[10] = (Far + Near) / depth;
    Projection.m[11] = 1;
    Projection.m[14] = -2 * Far * Near / depth;
    Projection.m[15] = 0;
}

}
