#include "Levels/SceneKit/Pointer.h"

#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/InputMouseWinPC.h"

Pointer::Pointer(const CBaseBack& scene, Cursor cursor)
{
    const kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    if (!mouse)
    {
        return;
    }
    PressedAnywhere = mouse->IsButton(Mouse::Left, Mouse::Pressed);
    RightReleased = mouse->IsButton(Mouse::Right, Mouse::Released);
    if (!cursor)
    {
        return;
    }
    Source = cursor;
    View = cursor->GetPosition3D();
    At = scene.ScenePoint(cursor);
    Pressed = PressedAnywhere;
    Down = mouse->IsButton(Mouse::Left, Mouse::Down);
    Released = mouse->IsButton(Mouse::Left, Mouse::Released);
    Cancelled = mouse->IsButton(Mouse::Right, Mouse::Pressed);
    DragEnds = Released || !Down || !mouse->IsPointerActive();
    Finger = mouse->IsTouch();
    Gone = !Finger && !mouse->IsPointerActive();
}

bool Pointer::Over(const kvtgame::CTriangleObject3D* mesh) const
{
    return Source && mesh && mesh->PickOrthoPointY(View);
}

bool Pointer::Inside(const kvtgame::CBaseGeometryObject* object) const
{
    if (!Source || !object)
    {
        return false;
    }
    const kvtmath::AABBox3 box = object->GetAABBox(kvtgame::ESpace::View);
    return box.min.x < View.x && View.x < box.max.x && box.min.z < View.z && View.z < box.max.z;
}

void Pointer::Look(const wchar_t* name) const
{
    if (Source && !Finger)
    {
        Source->SetCursor(name);
    }
}

bool Pointer::OfferPress(const wchar_t* look) const
{
    Look(look);
    return Pressed;
}

bool Pointer::OfferStroke(const wchar_t* look) const
{
    return OfferPress(look) || Down;
}

bool Hit(const CBaseBack& scene, const kvtgame::CTriangleObject3D* mesh, const kvtmath::Vec3& place)
{
    kvtmath::Mat4 toScreen;
    scene.CBaseBack::GetCameraMatrix(toScreen); // its own, also under a close-up
    return mesh && mesh->PickOrthoPointY(kvtmath::Transform(place, toScreen));
}
