#include "Objects/source/EffectObject.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

using kvtgame::CStaticObject3D;

CEffectObject::CEffectObject() = default;
CEffectObject::~CEffectObject() = default;

int CEffectObject::Load(unsigned flags)
{
    for (const auto& model : Models)
    {
        model->Load(flags);
    }
    return 1;
}

int CEffectObject::UnLoad(unsigned flags)
{
    for (const auto& model : Models)
    {
        model->UnLoad(flags);
    }
    return 1;
}

void CEffectObject::Release()
{
    Models.clear();
}

void CEffectObject::SetAlpha(float alpha)
{
    CBaseGeometryObject::SetAlpha(alpha);
    for (const auto& model : Models)
    {
        model->SetAlpha(alpha);
    }
}

void CEffectObject::UpdateTempMatrix()
{
    CBaseGeometryObject::UpdateTempMatrix();
    for (const auto& model : Models)
    {
        model->SetWorldMatrix3D(GetTempMatrix3D());
    }
}

void CEffectObject::LoadTransformForMesh()
{
    for (const auto& model : Models)
    {
        model->LoadTransformForMesh();
    }
    CBaseGeometryObject::LoadTransformForMesh(); // last: hands its matrix to the models again
}

kvtgame::AABBox3 CEffectObject::GetAABBoxPr() const
{
    kvtgame::AABBox3 box = CBaseGeometryObject::GetAABBoxPr();
    for (const auto& model : Models)
    {
        box = kvtmath::Join(box, model->GetAABBox(2));
    }
    return box;
}

bool CEffectObject::InRect(const kvtgame::Rect2& rect) const
{
    return std::any_of(Models.begin(), Models.end(), [&](const auto& model) { return model->InRect(rect); });
}

CStaticObject3D* CEffectObject::AddModel(const TiXmlElement* element, const std::wstring& sceneFile, unsigned flags,
                                         std::string_view attribute)
{
    std::wstring name, file = sceneFile;
    if (!kvt::Read(element, attribute, name))
    {
        return nullptr;
    }
    for (const char* container : {"FileModel", "NameFile", "FileName"})
    {
        if (kvt::Read(element, container, file))
        {
            break;
        }
    }
    return AddModel(file, name, flags);
}

CStaticObject3D* CEffectObject::AddModel(const std::wstring& file, const std::wstring& name, unsigned flags)
{
    auto model = std::make_unique<CStaticObject3D>();
    if (!model->LoadModel(file, name, flags))
    {
        return nullptr;
    }
    model->SetAlpha(GetAlpha());
    model->SetWorldMatrix3D(GetTempMatrix3D());
    Models.push_back(std::move(model));
    return Models.back().get();
}

void CEffectObject::TakePlacement(CStaticObject3D& model)
{
    SetLocationMatrix3D(model.GetLocationMatrix3D());
    for (const auto& each : Models)
    {
        each->SetNewOpornPoint3D(GetPosition3D());
    }
}

std::vector<std::wstring> CEffectObject::ModelNames() const
{
    std::vector<std::wstring> names;
    for (const auto& model : Models)
    {
        if (const std::wstring& name = model->GetMesh().GetNameModel(); !name.empty())
        {
            names.push_back(name);
        }
    }
    return names;
}
