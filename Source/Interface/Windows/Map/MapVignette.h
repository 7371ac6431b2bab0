#pragma once

#include "Cursor.h"
#include "Interface/Windows/Map/MapLocation.h"
#include "Interface/Windows/Map/MapTools.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <memory>
#include <string>
#include <vector>

class CMapGlobalIco;

// The head of "Map.xml": how the models and meshes of every place end, and the files of its particles. What is empty,
// no place has.
struct SMapLook
{
    explicit SMapLook(const TiXmlElement* form);

    std::wstring Miniature, Open, Close, NoOpen, Way, WayClose;
    std::wstring MiniatureFile; // empty: the drawing of the map
    bool Set2DWay = false;      // ways do not stand on whole pixels
    std::wstring PlayerEffect, ActiveEffect, ActivePlayerEffect;
    std::wstring DefTri, MorfTri, CollTri, ActionTri, PlayerTri, LabelTri;
};

// One place as the map shows it: its picture, the way to it, its marks, and how it answers the cursor. The map draws
// all vignettes of a sheet layer by layer.
class CMapVignette
{
public:
    // `drawing`: the name of its containers, without their endings.
    CMapVignette(const SMapLocation& location, const SMapLook& look, Str drawing);

    const SMapLocation& GetLocation() const { return *Location; }
    bool IsUnder(Cursor cursor) const;
    kvtmath::Vec3 GetViewPosition() const; // of its middle

    void UpdateEffect(float dt);
    void UpdateHover(float dt, bool hovered);
    void ResetHover() { HoverFade = Unnamed; }
    void SetAlpha(float alpha);
    void SetWorldMatrix(const kvtmath::Mat4& world);
    void UnLoad(unsigned flags);

    void RenderPlace();
    void RenderWay();
    void RenderMarks(CMapGlobalIco& icons);
    void RenderFinds(CMapGlobalIco& icons); // fidget and overdue thing
    void RenderHintRing(CMapGlobalIco& icons, float drawn) const;
    void RenderMiniature();     // under its name
    float GetNameAlpha() const; // 0 until the cursor has rested on it for a moment
    kvtmath::Vec3 GetNamePosition() const;

private:
    using Effect = std::unique_ptr<ParticleEngine::CParticleEffect>;
    static constexpr float Unnamed = -1;

    bool IsLanternLit() const;
    ParticleEngine::CParticleEffect* ChooseEffect() const;
    kvtmath::Vec3 GetPlaceAbove() const;
    kvtmath::Vec3 GetMarkScale() const { return {Location->MarkScale, 1, Location->MarkScale}; }

    const SMapLocation* Location;
    MapModel ModelOpen, ModelNoOpen, ModelClose, ModelMiniature, ModelWay, ModelWayClose;
    std::vector<MapModel> Pictures; // one for each of the location's
    MapMesh TriDef, TriMorf, TriColl, TriAction, TriPlayer, TriLabel;
    Effect EffectActive, EffectPlayer, EffectActivePlayer;
    float Alpha = 1;
    float HoverFade = Unnamed; // up to 1; its name is seen above 0
};
