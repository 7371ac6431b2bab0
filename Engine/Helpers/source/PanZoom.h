#pragma once

#include "Tavo/Math/Math.h"

namespace kvtgame {
class CMouseCursor;
}

// Wheel or two fingers zoom and a drag moves what is shown: scenes, map and diary, while the panel allows it. The owner
// calls Step once a frame, then KeepInside, and hands the matrix to what it shows.
class PanZoom
{
public:
    // True when the picture has moved. A release that ends a drag or a zoom is dropped, so it never clicks.
    bool Step(kvtgame::CMouseCursor* cursor, bool mayDrag);
    // Nothing beyond the edges of the picture shows in a view of this size. Pictures are at least 768 units high.
    void KeepInside(float viewWidth, float viewHeight);
    kvtmath::Mat4 GetMatrix() const; // a point of the picture at p shows at p x Scale + Pan

    kvtmath::Vec3 Pan;
    float Scale = 1; // 1 to 2

private:
    bool Zoom(const kvtmath::Vec3& point);
    bool Drag(const kvtmath::Vec3& point, bool mayDrag);

    kvtmath::Vec3 Anchor; // the pointer at the last step of the drag
    int Touches = 0;
    kvtmath::Vec3 PressPan;
    float PressScale = 1;
    bool Pressed = false;
};
