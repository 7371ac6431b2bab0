#include "Objects/source/ModelSet.h"

#include "Tavo/Objects/StaticObject3D.h"

using kvtmath::Vec3;

void CModelSet::SetPosition3D(const Vec3& position)
{
    ForEachChild([&](CBaseGeometryObject& child) { child.SetPosition3D(position); });
}

Vec3 CModelSet::GetPosition3D() const
{
    return GetModel() ? GetModel()->GetPosition3D() : Vec3{};
}

void CModelSet::SetDirection3D(const Vec3& direction)
{
    for (const auto& model : Models)
    {
        model->SetDirection3D(direction);
    }
}

void CModelSet::SetUp3D(const Vec3& up)
{
    for (const auto& model : Models)
    {
        model->SetUp3D(up);
    }
}
