#include "Interface/Windows/Map/MapVignette.h"

#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/Map/MapGlobalIco.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/MouseCursor.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

std::unique_ptr<ParticleEngine::CParticleEffect> LoadEffect(Str file, const MapMesh& place)
{
    auto effect = std::make_unique<ParticleEngine::CParticleEffect>();
    if (file.empty() || !effect->LoadEffect(file, KVT_LM_GEOMETRY))
    {
        return nullptr;
    }
    if (place)
    {
        effect->SetPosition3DWithParticles(place->GetPosition3D());
    }
    return effect;
}

}

SMapLook::SMapLook(const TiXmlElement* form)
{
    // Each is looked for behind the one before it, so the file has to keep this order.
    const TiXmlElement* element = nullptr;
    const auto next = [&](std::string_view name) {
        return element = kvt::IterateChildrenElementUpper(form, name, element);
    };
    kvt::Read(next("MiniatureLocations"), "Name", Miniature);
    kvt::Read(element, "File", MiniatureFile);
    kvt::Read(next("OpenLocations"), "Name", Open);
    kvt::Read(next("CloseLocations"), "Name", Close);
    kvt::Read(next("NoOpenLocations"), "Name", NoOpen);
    kvt::Read(next("WayLocations"), "Name", Way);
    kvt::Read(next("WayCloseLocations"), "Name", WayClose);
    kvt::Read(next("Set2DWay"), "Value", Set2DWay);
    kvt::Read(next("PartPlayerLoc"), "Name", PlayerEffect);
    kvt::Read(next("PartActiveLoc"), "Name", ActiveEffect);
    kvt::Read(next("PartActivePlayerLoc"), "Name", ActivePlayerEffect);
    kvt::Read(next("DefTriLocations"), "Name", DefTri);
    kvt::Read(next("MorfTriLocations"), "Name", MorfTri);
    kvt::Read(next("CollTriLocations"), "Name", CollTri);
    kvt::Read(next("ActionTriLocations"), "Name", ActionTri);
    kvt::Read(next("PlayerTriLocations"), "Name", PlayerTri);
    kvt::Read(next("LabelLocationsTri"), "Name", LabelTri);
}

// ---- Life

CMapVignette::CMapVignette(const SMapLocation& location, const SMapLook& look, Str drawing) : Location(&location)
{
    const std::wstring models = drawing + L".KVTM", meshes = drawing + L".KVTT";
    const auto named = [&](Str ending) { return ending.empty() ? ending : location.ModelName + ending; };

    ModelOpen = LoadMapModel(models, named(look.Open));
    ModelClose = LoadMapModel(models, named(look.Close));
    ModelNoOpen = LoadMapModel(models, named(look.NoOpen), false);
    ModelMiniature = LoadMapModel(look.MiniatureFile.empty() ? models : look.MiniatureFile, named(look.Miniature));
    if (location.HasWay)
    {
        const std::wstring& ownWay = location.ModelOnCurrentPage;
        ModelWay = LoadMapModel(models, ownWay.empty() ? named(look.Way) : ownWay, !look.Set2DWay);
        ModelWayClose = LoadMapModel(models, ownWay.empty() ? named(look.WayClose) : ownWay);
    }
    for (const SMapPicture& picture : location.Pictures)
    {
        Pictures.push_back(LoadMapModel(models, picture.Name));
    }

    TriDef = LoadMapMesh(meshes, named(look.DefTri));
    TriMorf = location.Bonus ? nullptr : LoadMapMesh(meshes, named(look.MorfTri));
    TriColl = LoadMapMesh(meshes, named(look.CollTri));
    TriAction = LoadMapMesh(meshes, named(look.ActionTri));
    TriPlayer = LoadMapMesh(meshes, named(look.PlayerTri));
    TriLabel = LoadMapMesh(meshes, named(look.LabelTri));

    EffectActive = LoadEffect(look.ActiveEffect, TriAction);
    EffectPlayer = LoadEffect(look.PlayerEffect, TriPlayer);
    EffectActivePlayer = LoadEffect(look.ActivePlayerEffect, TriPlayer);
}

void CMapVignette::UnLoad(unsigned flags)
{
    UnLoadEach(flags, ModelOpen, ModelNoOpen, ModelClose, ModelMiniature, ModelWay, ModelWayClose);
    UnLoadEach(flags, EffectActive, EffectPlayer, EffectActivePlayer);
    std::ranges::for_each(Pictures, [=](const MapModel& picture) { UnLoadEach(flags, picture); });
}

void CMapVignette::SetWorldMatrix(const kvtmath::Mat4& world)
{
    MoveEach(world, ModelOpen, ModelNoOpen, ModelClose, ModelMiniature, ModelWay, ModelWayClose, TriDef);
    MoveEach(world, EffectActive, EffectPlayer, EffectActivePlayer);
    std::ranges::for_each(Pictures, [&](const MapModel& picture) { MoveEach(world, picture); });
}

void CMapVignette::SetAlpha(float alpha)
{
    const bool closed = Location->GetState() == SMapLocation::Closed;
    Alpha = alpha;
    FadeEach(alpha, ModelOpen, ModelNoOpen, ModelClose, ModelWayClose);
    std::ranges::for_each(Pictures, [=](const MapModel& picture) { FadeEach(alpha, picture); });
    FadeEach(closed ? alpha * std::min(alpha, ClosedWayAlpha) : alpha, ModelWay);
    FadeEach(alpha * alpha, EffectActive, EffectPlayer, EffectActivePlayer);
}

// ---- Frame

bool CMapVignette::IsUnder(Cursor cursor) const
{
    return cursor && TriDef && TriDef->PickOrthoPointY(cursor->GetPosition3D());
}

Vec3 CMapVignette::GetViewPosition() const
{
    return TriDef ? kvtmath::Transform(TriDef->GetPosition3D(), TriDef->GetWorldMatrix3D()) : Vec3{};
}

bool CMapVignette::IsLanternLit() const
{
    return Location->HasTask && TempPlayer.ActiveLocation;
}

ParticleEngine::CParticleEffect* CMapVignette::ChooseEffect() const
{
    const bool task = IsLanternLit();
    if (Location->PlayerHere)
    {
        return task && EffectActivePlayer ? EffectActivePlayer.get() : EffectPlayer.get();
    }
    return task ? EffectActive.get() : nullptr;
}

void CMapVignette::UpdateEffect(float dt)
{
    if (ParticleEngine::CParticleEffect* effect = ChooseEffect())
    {
        effect->Update(dt, nullptr);
    }
}

void CMapVignette::UpdateHover(float dt, bool hovered)
{
    constexpr float comes = 5, goes = 10; // a second
    const float before = HoverFade;
    if (hovered && IsFinger())
    {
        HoverFade = 0;
        return;
    }
    HoverFade = std::clamp(HoverFade + dt * (hovered ? comes : -goes), Unnamed, 1.f);
    if (before < 0 && HoverFade >= 0)
    {
        PlaySound(L"I_Vydelenie_stroki");
    }
}

// ---- Drawing

void CMapVignette::RenderPlace()
{
    if (!Location->IsOnShow(SMapLocation::Active))
    {
        RenderEach(ModelNoOpen, ModelNoOpen); // twice: its thin lines come out darker
        if (Location->IsOnShow(SMapLocation::Closed))
        {
            RenderEach(ModelClose);
        }
        return;
    }
    RenderEach(ModelOpen);
    for (size_t i = 0; i < Pictures.size(); ++i)
    {
        if (Location->Pictures[i].When.IsNow())
        {
            RenderEach(Pictures[i]);
        }
    }
}

void CMapVignette::RenderWay()
{
    if (!TriDef)
    {
        return;
    }
    if (Location->IsOnShow(SMapLocation::Active))
    {
        RenderEach(ModelWay);
    }
    else if (Location->IsOnShow(SMapLocation::Closed))
    {
        RenderEach(ModelWayClose ? ModelWayClose : ModelWay);
    }
}

void CMapVignette::RenderMarks(CMapGlobalIco& icons)
{
    if (TriDef && TriAction && Location->IsOnShow(SMapLocation::Closed))
    {
        const float others = icons.GetAlpha();
        icons.SetAlpha(std::min(Alpha, ClosedWayAlpha));
        icons.RenderOpenMark(TriAction->GetPosition3D(), GetMarkScale());
        icons.SetAlpha(others);
    }
    if (!TriDef || !Location->IsOnShow(SMapLocation::Active))
    {
        return;
    }
    if (TriAction)
    {
        icons.RenderOpenMark(TriAction->GetPosition3D(), GetMarkScale());
        if (IsLanternLit())
        {
            icons.RenderLantern(TriAction->GetPosition3D(), GetMarkScale());
        }
    }
    if (TriPlayer && Location->PlayerHere)
    {
        icons.RenderPlayerMarker(TriPlayer->GetPosition3D(), GetMarkScale());
    }
    RenderEach(ChooseEffect());
}

void CMapVignette::RenderFinds(CMapGlobalIco& icons)
{
    if (!TempPlayer.Morf || !Location->IsOnShow(SMapLocation::Active))
    {
        return;
    }
    if (TriMorf && Location->HasMorph)
    {
        icons.RenderMorphIcon(TriMorf->GetPosition3D(), GetMarkScale());
    }
    if (TriColl && Location->HasCollection)
    {
        icons.RenderCollectionIcon(TriColl->GetPosition3D(), GetMarkScale());
    }
}

void CMapVignette::RenderHintRing(CMapGlobalIco& icons, float drawn) const
{
    if (TriDef)
    {
        icons.RenderHintRing(TriDef->GetPosition3D(), GetMarkScale(), drawn);
    }
}

// ---- Its name

float CMapVignette::GetNameAlpha() const
{
    return std::max(HoverFade, 0.f) * Alpha;
}

Vec3 CMapVignette::GetPlaceAbove() const
{
    return (TriDef ? TriDef->GetPosition3D() : Vec3{}) + Vec3{0, 0, Location->LabelZ};
}

Vec3 CMapVignette::GetNamePosition() const
{
    constexpr Vec3 overMiniature{0, 0, 75};
    if (ModelMiniature)
    {
        return GetPlaceAbove() + overMiniature;
    }
    return TriLabel ? TriLabel->GetPosition3D() : GetPlaceAbove();
}

void CMapVignette::RenderMiniature()
{
    if (ModelMiniature)
    {
        ModelMiniature->SetPosition3D(GetPlaceAbove());
        ModelMiniature->SetAlpha(GetNameAlpha());
        ModelMiniature->Render();
    }
}
