#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Render/Mesh.h"

// OBLAKA: clouds that drift through the area of a model. Each is a handful of puffs from one strip of pictures, so no
// two are alike. The first ones lie anywhere in the area; later ones are born above or below its pivot.
class COblaka : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    void SetAlpha(float alpha) override; // clamped

private:
    struct SProperties
    {
        int MaxCountOblaka = 0, MaxCountPart = 0;
        int CountCadr = 0;   // frames in the strip
        RangeValue Interval; // seconds between births; 0: none
        RangeValue Sila;     // the wind is Dir times this; none unless the limits differ
        kvtmath::Vec3 Dir;
        kvtmath::Vec3 CloudSize, PartSize; // the middles of the puffs lie within the first
        RangeValue Alpha, ScaleX{1, 1}, ScaleY{1, 1};
        RangeValue Spin;                 // radians a second
        float BegRotatePart = 3.141593f; // radians to each side
    };
    struct SOblakoPart
    {
        kvtmath::Vec3 Offset;
        float Width = 0, Height = 0;
        float Angle = 0, Spin = 0;
        float Alpha = 0;
        int Frame = 0;
    };
    struct SOblakoGroup
    {
        std::vector<SOblakoPart> Parts;
        kvtmath::Vec3 Position, Velocity; // seen from the area's pivot
        kvtmath::AABBox3 Bounds;          // seen from Position
    };

    void ReadProperties(const TiXmlElement* properties);
    void ReadParticle(const TiXmlElement* particle);
    void CreateGroup(float x);
    SOblakoPart CreatePart() const;
    bool HasLeft(const SOblakoGroup& cloud) const;

    SProperties Own;
    EffectArea Area;
    kvtcore::CTexture Strip;
    int32_t Setting = -1;
    std::vector<SOblakoGroup> Clouds;       // the youngest in front
    float Clock = 0, Interval = 0;          // seconds since the last birth, and until the next
    std::vector<kvtcore::SVertex> Vertices; // kept for their memory
};
