#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Render/Texture.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace kvtgame {
class CStaticObject3D;
}

// Base of the living things in a scene: lamps, trees, clouds. A scene makes them by the type word of its objects
// file, updates them once a frame and draws them in their place. This class does all that is the same for every one
// that shows models of its own; an effect class is then its properties, Update and Render.
//
// Every start of a scene calls LoadTransformForMesh and SetRender2D(true). So a loader ends with SaveHome, also on each
// model that it has mirrored, scaled or moved; and only classes whose models stand still pass SetRender2D on.
class CEffectObject : public kvtgame::CBaseGeometryObject
{
public:
    CEffectObject();
    ~CEffectObject() override;

    using CBaseGeometryObject::Load;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    void SetAlpha(float alpha) override;
    void UpdateTempMatrix() override;
    void LoadTransformForMesh() override;
    kvtgame::AABBox3 GetAABBoxPr() const override;
    bool InRect(const kvtgame::Rect2& rect) const override;
    kvtgame::CStaticObject3D* GetModel() const; // the first; null without one

protected:
    // The container is the element's FileModel, NameFile or FileName, else the scene's. Null, and no entry, when the
    // model cannot be loaded.
    kvtgame::CStaticObject3D* AddModel(const TiXmlElement* element, const std::wstring& sceneFile, unsigned flags,
                                       std::string_view attribute = "NameModel");
    kvtgame::CStaticObject3D* AddModel(const std::wstring& file, const std::wstring& name, unsigned flags);
    // name01, name02 ...: one answer for each, null where it is missing. Only the first of those is logged.
    std::vector<kvtgame::CStaticObject3D*> AddNumberedModels(const std::wstring& file, const std::wstring& name,
                                                             int count, unsigned flags);
    // The same, but a single frame has no number.
    std::vector<kvtgame::CStaticObject3D*> AddFrames(const std::wstring& file, const std::wstring& name, int count,
                                                     unsigned flags);
    // All of the loading for an effect of one model: Release, AddModel, TakePlacement, SaveHome.
    kvtgame::CStaticObject3D* LoadOnlyModel(const TiXmlElement* element, const std::wstring& sceneFile, unsigned flags);
    kvtcore::CTexture AddPicture(const std::wstring& file, unsigned flags); // empty, and no entry, without the file

    // A child that is no plain model, such as an animation. It is loaded, faded and placed with the models.
    template <class T> T* AddPart(std::unique_ptr<T> part)
    {
        Adopt(*part);
        return static_cast<T*>(Parts.emplace_back(std::move(part)).get());
    }

    // The object stands where the model stood, the model at its origin, all other models where they were.
    // Before the loader's SaveHome.
    void TakePlacement(kvtgame::CStaticObject3D& model);
    std::vector<std::wstring> ModelNames() const; // for GetModelsNames
    int RenderModels();                           // for Render: all, in their order
    void SetModelsRender2D(bool on);              // for SetRender2D; reaches the parts too
    void ForEachChild(const std::function<void(CBaseGeometryObject&)>& visit) const; // models, then parts

    std::vector<std::unique_ptr<kvtgame::CStaticObject3D>> Models;
    std::vector<std::unique_ptr<CBaseGeometryObject>> Parts;
    std::vector<kvtcore::CTexture> Pictures; // besides those of the models

private:
    void Adopt(CBaseGeometryObject& child) const;
};
