#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Render/Mesh.h"

// ROBLIKI: glitter on water or snow. Sparkles flash up and fade at points drawn by chance from a set, the nearer ones
// larger. Their model is never drawn itself: it gives picture and size.
class CROBliki : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;

private:
    struct SProperties
    {
        float T = 0.3f;         // seconds that a sparkle lives
        float Alpha = 0.25f;    // in the middle of its life
        RangeValue Scale{1, 1}; // at the farthest and the nearest point
        RangeValue Depth;       // y of these two
        size_t Capacity = 0;
        float Interval = 0; // seconds between births
    };
    struct SBlikSparkle
    {
        kvtmath::Vec3 Place;
        float Age = 0; // seconds
    };

    void LoadPoints(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags);
    float GetScaleAt(float y) const;

    SProperties Own;
    int32_t Setting = -1;
    std::vector<kvtmath::Vec3> Points;
    std::vector<SBlikSparkle> Sparkles;
    float Clock = 0;                        // seconds since the last birth
    std::vector<kvtcore::SVertex> Vertices; // kept for their memory
};
