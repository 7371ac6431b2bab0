#include "Objects/source/ROSimpleDerevo.h"

#include "Tavo/Objects/StaticObject3D.h"

#include <numbers>

int32_t CROSimpleDerevo::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    LoadOnlyModel(properties, modelFile, flags);
    Swing.Read(properties);
    return 0;
}

int CROSimpleDerevo::Update(float dt, kvtgame::CMouseCursor*)
{
    Swing.Step(dt);
    if (kvtgame::CStaticObject3D* model = GetModel())
    {
        model->SetAngleAxisY(Swing.Value() * (std::numbers::pi_v<float> / 180));
    }
    return 0;
}
