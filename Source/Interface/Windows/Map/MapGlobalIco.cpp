/*
 * Keeps one set of icons and draws them wherever a caller asks, by moving the same objects again
 * and again. Load fills the set, Update runs the animations, and the Render methods draw at once
 * with the shared world matrix and alpha. So the caller sets the matrix before a group of marks,
 * and an icon's position lasts only until it is next drawn.
 */
#include "Interface/Windows/Map/MapGlobalIco.h"

#include "Objects/source/ObjectTypes.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"

#include <cmath>
#include <tinyxml.h>

using kvtmath::Vec3;

namespace {

// The y part of the scale is ignored and stays 1, so a caller may multiply a whole vector, as
// RenderHintRing does.
void Place(kvtgame::CBaseGeometryObject& icon, const Vec3& point, const Vec3& scale)
{
    icon.SetScale({scale.x, 1, scale.z});
    icon.SetPosition3D(point);
}

MapModel LoadStatic(const TiXmlElement* icon, Str modelFile)
{
    const TiXmlElement* element = kvt::FirstChildElementUpper(icon, "Static");
    auto model = std::make_unique<kvtgame::CStaticObject3D>();
    if (!element || model->Load(element, modelFile, KVT_LM_GEOMETRY) < 0)
    {
        return nullptr;
    }
    model->SetRender2D(!kvt::FindUpper(element, "Render2D"));
    return model;
}

}

// Begins from a fresh object: a second Load drops the earlier models, and alpha and world matrix
// return to their defaults, so both must be set again. The first three marks do not depend on the
// description and are requested even if it cannot be read.
void CMapGlobalIco::Load(Str modelFile, Str descriptionFile)
{
    *this = {};
    ActionMark = LoadMapModel(modelFile, L"S_LocationAction");
    OpenMark = LoadMapModel(modelFile, L"S_LocationOpen");
    HintRing = LoadMapModel(modelFile, L"S_HintRing");

    TiXmlDocument document;
    if (!kvt::LoadXml(document, descriptionFile))
    {
        kvtcore::LogError(L"Load marks of the map from %s", descriptionFile);
        return;
    }
    const TiXmlElement* root = kvt::FirstChildElementUpper(&document, "Objects");
    for (const TiXmlElement* collection : kvt::ElementsUpper(root, "Collection"))
    {
        LoadCollection(collection, modelFile);
    }
    const TiXmlElement* morph = kvt::FirstChildElementUpper(root, "Morf");
    MorphObject = LoadEffect<CMorfing>(kvt::FirstChildElementUpper(morph, "Morfing"), modelFile);
    if (MorphObject)
    {
        MorphObject->LoadTransformForMesh(); // or it would begin as one that has just been caught
    }
    MorphStatic = LoadStatic(morph, modelFile);
    for (const TiXmlElement* player : kvt::ElementsUpper(root, "Player"))
    {
        if (MapModel marker = LoadStatic(player, modelFile))
        {
            PlayerMarker = std::move(marker);
        }
    }
}

void CMapGlobalIco::LoadCollection(const TiXmlElement* description, Str modelFile)
{
    // Clearing here means that, of several "Collection" elements, the last one supplies the
    // frames. The static model is replaced only by one that loads, so an earlier one can remain.
    CollectionFrames.clear();
    for (const TiXmlElement* element : kvt::ElementsUpper(description, "FrameAnim"))
    {
        if (auto frames = LoadEffect<CSimpleFrameAnim>(element, modelFile))
        {
            CollectionFrames.push_back(std::move(frames));
        }
    }
    // The first wait is longer at its shortest than the later ones: a draw of 0.2 gives 3.6
    // seconds here and 3 in Update.
    ReplayCountdown = CollectionFrames.empty() ? 0 : 3 + 3 * kvt::RandomUnit();
    if (MapModel model = LoadStatic(description, modelFile))
    {
        CollectionStatic = std::move(model);
    }
}

template <class Call> void CMapGlobalIco::ForEachIcon(Call call)
{
    ForEachOf(call, OpenMark, ActionMark, HintRing, PlayerMarker, MorphStatic, MorphObject, CollectionStatic);
    for (const auto& frames : CollectionFrames)
    {
        // No test for null is needed, as LoadCollection stores only animations that were loaded.
        call(*frames);
    }
}

void CMapGlobalIco::UnLoad(unsigned flags)
{
    ForEachIcon([=](kvtgame::CBaseObject& icon) { icon.UnLoad(flags); });
}

void CMapGlobalIco::SetAlpha(float alpha)
{
    Alpha = alpha;
    ForEachIcon([=](kvtgame::CBaseObject& icon) { icon.SetAlpha(alpha); });
}

void CMapGlobalIco::Update(float dt)
{
    // The countdown runs only while there are frames. All of them start together, so the parts
    // stay in step, and the update below already advances them in the same call.
    if (!CollectionFrames.empty() && (ReplayCountdown -= dt) < 0)
    {
        ReplayCountdown = 2 + 5 * kvt::RandomUnit();
        for (const auto& frames : CollectionFrames)
        {
            frames->Play();
        }
    }
    ForEachIcon([=](kvtgame::CBaseObject& icon) { icon.Update(dt, nullptr); });
}

// ---- Drawing

void CMapGlobalIco::RenderAt(kvtgame::CBaseGeometryObject* icon, const Vec3& point, const Vec3& scale) const
{
    // A model that failed to load is null, and its mark is simply not drawn.
    if (!icon)
    {
        return;
    }
    Place(*icon, point, scale);
    icon->SetWorldMatrix3D(World);
    icon->Render();
}

void CMapGlobalIco::RenderOpenMark(const Vec3& point, const Vec3& scale)
{
    RenderAt(OpenMark.get(), point, scale);
}

void CMapGlobalIco::RenderLantern(const Vec3& point, const Vec3& scale)
{
    RenderAt(ActionMark.get(), point, scale);
}

void CMapGlobalIco::RenderPlayerMarker(const Vec3& point, const Vec3& scale)
{
    RenderAt(PlayerMarker.get(), point, scale);
}

void CMapGlobalIco::RenderMorphIcon(const Vec3& point, const Vec3& scale)
{
    RenderAt(MorphStatic.get(), point, scale);
    if (MorphObject) // its two shapes have places of their own
    {
        ForEachOf([&](auto& shape) { Place(shape, point, scale); }, MorphObject->GetModel(0), MorphObject->GetModel(1));
        MorphObject->SetWorldMatrix3D(World);
        MorphObject->Render();
    }
}

void CMapGlobalIco::RenderCollectionIcon(const Vec3& point, const Vec3& scale)
{
    RenderAt(CollectionStatic.get(), point, scale);
    for (const auto& frames : CollectionFrames)
    {
        RenderAt(frames.get(), point, scale);
    }
}

void CMapGlobalIco::RenderHintRing(const Vec3& point, const Vec3& scale, float drawn)
{
    if (HintRing && drawn > 0)
    {
        constexpr float comesFrom = 1.6f; // times its size
        // The ring shrinks into place while it appears: at drawn = 0.5 it has half the shared
        // alpha and 1.3 times its size, at 1 the full alpha and its own size. The shared alpha is
        // put back after drawing.
        HintRing->SetAlpha(Alpha * drawn);
        RenderAt(HintRing.get(), point, scale * std::lerp(comesFrom, 1.f, drawn));
        HintRing->SetAlpha(Alpha);
    }
}
