/*
 * Steps one sine wave and sets the model's angle about the y axis from it; the angle is set afresh
 * each time, so the swing cannot drift.
 */
#include "Objects/source/ROSimpleDerevo.h"

#include "Tavo/Math/Angles.h"
#include "Tavo/Objects/StaticObject3D.h"

using kvtmath::Degree;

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
        model->SetAngleAxisY(Swing.Value() * Degree);
    }
    return 0;
}
