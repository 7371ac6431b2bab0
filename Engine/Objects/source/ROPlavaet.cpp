/*
 * Sets the model's x and z from two separate sine waves on each update, as a whole position that
 * replaces the last one, so nothing adds up.
 */
#include "Objects/source/ROPlavaet.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <tinyxml.h>

int32_t CROPlavaet::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    LoadOnlyModel(properties, modelFile, flags);
    Drift.Read(kvt::FirstChildElementUpper(properties, "PropertiesX"));
    Heave.Read(kvt::FirstChildElementUpper(properties, "PropertiesZ"));
    return 0;
}

int CROPlavaet::Update(float dt, kvtgame::CMouseCursor*)
{
    Drift.Step(dt);
    Heave.Step(dt);
    if (kvtgame::CStaticObject3D* model = GetModel())
    {
        model->SetPosition3D({Drift.Value(), 0, Heave.Value()});
    }
    return 0;
}

void CROPlavaet::LoadTransformForMesh()
{
    CEffectObject::LoadTransformForMesh();
    // A step of zero leaves both waves where they are and just writes their place to the model
    // again.
    Update(0, nullptr);
}
