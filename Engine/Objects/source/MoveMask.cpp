#include "Objects/source/MoveMask.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

namespace {

constexpr float Share = 1.f / 20; // of the pointer's way from the middle of the view
constexpr float Speed = 250;      // units a second
constexpr float CloseUpDrop = 50; // units

}

int32_t CMoveMask::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    Own = {};
    Offset = {};
    const kvtgame::CStaticObject3D* model = AddModel(properties, modelFile, flags);
    int inCloseUp = 0;
    kvt::Read(properties, "IsReg", inCloseUp);
    Base = model ? model->GetPosition3D() : kvtmath::Vec3{};
    Base.z -= inCloseUp == 1 ? CloseUpDrop : 0;
    kvt::Read(properties, "MinX", Own.Least.x);
    kvt::Read(properties, "MaxX", Own.Most.x);
    kvt::Read(properties, "MinZ", Own.Least.z);
    kvt::Read(properties, "MaxZ", Own.Most.z);
    SaveHome();
    return 0;
}

int CMoveMask::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    if (!GetModel())
    {
        return 0;
    }
    Pointer = cursor ? cursor->GetPosition3D() : Pointer;
    const kvtmath::Vec3 target = Pointer * Share;
    const float distance = kvtmath::Distance2D(Offset, target);
    Offset = distance > Speed * dt ? kvtmath::Lerp(Offset, target, Speed * dt / distance) : target;
    // No clamp: the data may have the limits the wrong way round.
    Offset.x = std::min(std::max(Offset.x, Own.Least.x), Own.Most.x);
    Offset.z = std::min(std::max(Offset.z, Own.Least.z), Own.Most.z);
    GetModel()->SetPosition3D(Base + Offset);
    return 0;
}
