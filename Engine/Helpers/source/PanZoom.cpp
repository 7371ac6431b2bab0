#include "Helpers/source/PanZoom.h"

#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Mouse.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

constexpr float ZoomOfNotch = 0.2f;
constexpr float ZoomOfPinch = 4; // fingers that move half a view apart double the picture
constexpr float SmallestZoom = 0.001f;
// A press that has moved the picture farther than this was no click.
constexpr float ClickPan = 40;
constexpr float ClickZoom = 0.1f;

}

bool PanZoom::Step(kvtgame::CMouseCursor* cursor, bool mayDrag)
{
    kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    if (!cursor || !mouse)
    {
        return false;
    }
    const Vec3 point = cursor->GetPosition3D();
    if (mouse->IsButton(Mouse::Left, Mouse::Pressed))
    {
        Anchor = point;
        Touches = 0;
        PressPan = Pan;
        PressScale = Scale;
        Pressed = true;
    }

    const bool zoomed = Zoom(point);
    const bool dragged = Pressed && mouse->IsButton(Mouse::Left, Mouse::Down) && Drag(point, mayDrag);

    if (Pressed && mouse->IsButton(Mouse::Left, Mouse::Released))
    {
        Pressed = false;
        if (kvtmath::Distance2D(PressPan, Pan) > ClickPan || std::abs(PressScale - Scale) > ClickZoom)
        {
            mouse->Drop(Mouse::Left, Mouse::Released);
        }
    }
    return zoomed || dragged;
}

bool PanZoom::Zoom(const Vec3& point)
{
    const kvtcore::CInputMouseWinPC& mouse = *CGlobalMouseGetInstance2();
    const float zoom = mouse.GetPinch() * ZoomOfPinch + mouse.GetWheel() * ZoomOfNotch;
    if (std::abs(zoom) <= SmallestZoom)
    {
        return false;
    }
    const float before = Scale;
    Scale = std::clamp(Scale + zoom, 1.f, 2.f);
    // What lies under the pointer stays there.
    Pan.x += (point.x - Pan.x) / before * (before - Scale);
    Pan.z += (point.z - Pan.z) / before * (before - Scale);
    return true;
}

bool PanZoom::Drag(const Vec3& point, bool mayDrag)
{
    const Vec3 moved = point - Anchor;
    const int touches = CGlobalMouseGetInstance2()->GetTouchCount();
    const bool lifted = touches < Touches; // the pointer jumps to the finger that is left
    Anchor = point;
    Touches = touches;
    if (!mayDrag || lifted || touches > 1 || (moved.x == 0 && moved.z == 0))
    {
        return false;
    }
    Pan.x += moved.x;
    Pan.z += moved.z;
    return true;
}

void PanZoom::KeepInside(float viewWidth, float viewHeight)
{
    constexpr float designHeight = 768;
    if (Scale >= 1)
    {
        const float sideways = viewWidth / 2 * (Scale - 1);
        const float upwards = (std::max(designHeight, viewHeight) * Scale - viewHeight) / 2;
        Pan.x = std::clamp(Pan.x, -sideways, sideways);
        Pan.z = std::clamp(Pan.z, -upwards, upwards);
    }
}

kvtmath::Mat4 PanZoom::GetMatrix() const
{
    return kvtmath::ScaleMatrix4x4({Scale, 1, Scale}) * kvtmath::TranslationMatrix4x4({Pan.x, 0, Pan.z});
}
