/*
 * Gives an effect ownership of its models, parts and pictures, and passes its alpha, world matrix,
 * loading and unloading on to them. Loaders add children through the Add methods. Each child gets
 * the present alpha and matrix on entry, and later changes reach it through ForEachChild. The raw
 * pointers handed out belong to the lists here, so they end with Release.
 */
#include "Objects/source/EffectObject.h"

#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <utility>

using kvtgame::CStaticObject3D;

CEffectObject::CEffectObject() = default;
CEffectObject::~CEffectObject() = default;

int CEffectObject::Load(unsigned flags)
{
    ForEachChild([&](CBaseGeometryObject& child) { child.Load(flags); });
    for (kvtcore::CTexture& picture : Pictures)
    {
        picture.Load(flags);
    }
    return 1;
}

int CEffectObject::UnLoad(unsigned flags)
{
    ForEachChild([&](CBaseGeometryObject& child) { child.UnLoad(flags); });
    for (kvtcore::CTexture& picture : Pictures)
    {
        picture.UnLoad(flags);
    }
    return 1;
}

void CEffectObject::Release()
{
    Models.clear();
    Parts.clear();
    Pictures.clear();
}

void CEffectObject::SetAlpha(float alpha)
{
    CBaseGeometryObject::SetAlpha(alpha);
    ForEachChild([&](CBaseGeometryObject& child) { child.SetAlpha(alpha); });
}

// The base class goes first, so that GetTempMatrix3D gives the children the new matrix and not
// that of the frame before.
void CEffectObject::UpdateTempMatrix()
{
    CBaseGeometryObject::UpdateTempMatrix();
    ForEachChild([&](CBaseGeometryObject& child) { child.SetWorldMatrix3D(GetTempMatrix3D()); });
}

void CEffectObject::LoadTransformForMesh()
{
    ForEachChild([&](CBaseGeometryObject& child) { child.LoadTransformForMesh(); });
    CBaseGeometryObject::LoadTransformForMesh(); // last: hands its matrix to the models again
}

// Children answer in their parent's space, which is this object's own, so their boxes can be
// joined without a transform. The base class's box is the start and stays part of the result.
kvtgame::AABBox3 CEffectObject::GetAABBoxPr() const
{
    kvtgame::AABBox3 box = CBaseGeometryObject::GetAABBoxPr();
    ForEachChild(
        [&](CBaseGeometryObject& child) { box = kvtmath::Join(box, child.GetAABBox(kvtgame::ESpace::Parent)); });
    return box;
}

bool CEffectObject::InRect(const kvtgame::Rect2& rect) const
{
    bool meets = false;
    // Once one child meets the rectangle, the others are visited but no longer asked. Without
    // children the answer is false.
    ForEachChild([&](CBaseGeometryObject& child) { meets = meets || child.InRect(rect); });
    return meets;
}

CStaticObject3D* CEffectObject::AddModel(const TiXmlElement* element, const std::wstring& sceneFile, unsigned flags,
                                         std::string_view attribute)
{
    std::wstring name, file = sceneFile;
    if (!kvt::Read(element, attribute, name))
    {
        return nullptr;
    }
    // The first attribute present wins, so FileModel goes before NameFile. With none of them, file
    // still holds the scene's container.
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
    // A model that fails to load is destroyed on return and leaves no entry. The list holds
    // pointers to the models, so the address returned stays good while the list grows.
    auto model = std::make_unique<CStaticObject3D>();
    if (!model->LoadModel(file, name, flags))
    {
        return nullptr;
    }
    Adopt(*model);
    Models.push_back(std::move(model));
    return Models.back().get();
}

std::vector<CStaticObject3D*> CEffectObject::AddNumberedModels(const std::wstring& file, const std::wstring& name,
                                                               int count, unsigned flags)
{
    std::vector<CStaticObject3D*> models;
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    bool logged = false;
    // Without a render system the loop does not run and the list is empty, so a caller cannot
    // count on count entries.
    for (int number = 1; render && number <= count; ++number)
    {
        const std::wstring numbered = kvt::Format(L"%s%.2d", name, number);
        // The exchange runs only for a missing model. If 02 and 03 are missing, 02 still goes to
        // AddModel, which fails and is logged, while 03 gets its null without a try.
        const bool quiet = !render->HasModel(file, numbered) && std::exchange(logged, true);
        models.push_back(quiet ? nullptr : AddModel(file, numbered, flags));
    }
    return models;
}

std::vector<CStaticObject3D*> CEffectObject::AddFrames(const std::wstring& file, const std::wstring& name, int count,
                                                       unsigned flags)
{
    return count == 1 ? std::vector{AddModel(file, name, flags)} : AddNumberedModels(file, name, count, flags);
}

CStaticObject3D* CEffectObject::LoadOnlyModel(const TiXmlElement* element, const std::wstring& sceneFile,
                                              unsigned flags)
{
    // Pointers from an earlier load are dead after this.
    Release();
    CStaticObject3D* model = AddModel(element, sceneFile, flags);
    if (model)
    {
        TakePlacement(*model);
    }
    // Comes after TakePlacement, so that the saved home is the place taken from the model. It also
    // runs when there is no model.
    SaveHome();
    return model;
}

kvtcore::CTexture CEffectObject::AddPicture(const std::wstring& file, unsigned flags)
{
    kvtcore::CTexture picture;
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (render && render->LoadTextureFile(file, picture, flags) >= 0)
    {
        Pictures.push_back(picture);
    }
    return picture;
}

// SetAlpha and UpdateTempMatrix reach only children that are already in the lists, so a new one
// has to catch up here.
void CEffectObject::Adopt(CBaseGeometryObject& child) const
{
    child.SetAlpha(GetAlpha());
    child.SetWorldMatrix3D(GetTempMatrix3D());
}

void CEffectObject::TakePlacement(CStaticObject3D& model)
{
    SetLocationMatrix3D(model.GetLocationMatrix3D());
    // The object has to be moved first, because GetPosition3D must already give the new place. All
    // models get the same point, the given one included if it is in the list; parts are left
    // alone.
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
        // Models without a name are skipped, so an index into this list need not fit Models.
        if (const std::wstring& name = model->GetMesh().GetNameModel(); !name.empty())
        {
            names.push_back(name);
        }
    }
    return names;
}

CStaticObject3D* CEffectObject::GetModel() const
{
    return Models.empty() ? nullptr : Models.front().get();
}

// Parts are not drawn here; a class that has some must draw them itself.
int CEffectObject::RenderModels()
{
    for (const auto& model : Models)
    {
        model->Render();
    }
    return 0;
}

void CEffectObject::SetModelsRender2D(bool on)
{
    // Names the base class, so that an override of SetRender2D that forwards to this method does
    // not call itself without end.
    CBaseGeometryObject::SetRender2D(on);
    ForEachChild([&](CBaseGeometryObject& child) { child.SetRender2D(on); });
}

// Const, yet the children come unconstant, which lets the const queries share it. A visitor must
// not add or remove children, as that would break the loops.
void CEffectObject::ForEachChild(const std::function<void(CBaseGeometryObject&)>& visit) const
{
    for (const auto& model : Models)
    {
        visit(*model);
    }
    for (const auto& part : Parts)
    {
        visit(*part);
    }
}
