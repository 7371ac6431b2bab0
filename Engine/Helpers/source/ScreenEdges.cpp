#include "Helpers/source/ScreenEdges.h"

#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Render/RenderSystem.h"

#include <cmath>

namespace {

constexpr float Middle = 50;

}

void AlignToScreenEdges(kvtgame::CBaseGeometryObject* object, float factorX, float factorZ)
{
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!object || !render)
    {
        return;
    }
    const float offsetX = (render->GetViewWidth() - 1024) / 2;
    const float offsetZ = (render->GetViewHeight() - 768) / 2;
    const kvtmath::Vec3 home = object->GetSavePos();
    if (std::abs(home.x) > Middle)
    {
        object->SetPositionX3D(home.x + (home.x > 0 ? factorX : -factorX) * offsetX);
    }
    if (std::abs(home.z) > Middle)
    {
        object->SetPositionZ3D(home.z + (home.z > 0 ? factorZ : -factorZ) * offsetZ);
    }
}
