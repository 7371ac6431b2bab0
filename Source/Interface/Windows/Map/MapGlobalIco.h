#pragma once

#include "Interface/Windows/Map/MapTools.h"
#include "Objects/source/Morfing.h"
#include "Objects/source/SimpleFrameAnim.h"

#include <memory>
#include <vector>

// The marks of the map: pin, lantern, ring of a hint, Ibby's head, fidget and overdue thing. There is one of each,
// which is moved and drawn wherever a place, a tab or the legend needs it.
class CMapGlobalIco
{
public:
    static constexpr kvtmath::Vec3 FullSize{1, 1, 1};

    void Load(Str modelFile, Str descriptionFile);
    void UnLoad(unsigned flags);
    void Update(float dt);
    void SetAlpha(float alpha);
    float GetAlpha() const { return Alpha; }
    void SetWorldMatrix(const kvtmath::Mat4& world) { World = world; } // of the points at which marks are drawn next

    void RenderOpenMark(const kvtmath::Vec3& point, const kvtmath::Vec3& scale = FullSize);
    void RenderLantern(const kvtmath::Vec3& point, const kvtmath::Vec3& scale = FullSize); // there is work
    void RenderPlayerMarker(const kvtmath::Vec3& point, const kvtmath::Vec3& scale = FullSize);
    void RenderMorphIcon(const kvtmath::Vec3& point, const kvtmath::Vec3& scale = FullSize);
    void RenderCollectionIcon(const kvtmath::Vec3& point, const kvtmath::Vec3& scale = FullSize);
    void RenderHintRing(const kvtmath::Vec3& point, const kvtmath::Vec3& scale, float drawn); // 0 not yet, 1 whole

private:
    void LoadCollection(const TiXmlElement* description, Str modelFile);
    template <class Call> void ForEachIcon(Call call);
    void RenderAt(kvtgame::CBaseGeometryObject* icon, const kvtmath::Vec3& point, const kvtmath::Vec3& scale) const;

    MapModel OpenMark, ActionMark, HintRing, PlayerMarker, MorphStatic, CollectionStatic;
    std::unique_ptr<CMorfing> MorphObject;
    std::vector<std::unique_ptr<CSimpleFrameAnim>> CollectionFrames;
    float ReplayCountdown = 0; // seconds until the overdue thing stirs again
    float Alpha = 1;
    kvtmath::Mat4 World;
};
