#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/Fire.h"
#include "Objects/source/Points.h"

// FIRE_PART: a fire of rising flames, with faint glows over them and, if the data asks for it, a CFire between the two.
// Each of the three is there only if the data names it.
class CFirePart : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;

private:
    // Lengths and speeds are those of a fire of scale 1.
    struct SEmitter
    {
        float Dx = 0, Dz = 0;   // half of the area in which particles are born
        float DVx = 0, DVz = 0; // their greatest speed sideways and upwards
        float DTime = 1;        // between two births, on a clock that runs twice as fast as the game's
        float Below = 1;        // the area begins this part of Dz below the origin
    };

    void LoadParticles(const TiXmlElement* element, unsigned flags);
    kvtcore::CTexture ReadEmitter(const TiXmlElement* element, SEmitter& emitter, std::wstring picture, unsigned flags);
    void Emit(PointsSystem& system, const SEmitter& emitter, float& clock, float dt) const;

    CFire* Fire = nullptr;
    std::unique_ptr<PointsSystem> Flames, Glows;
    SEmitter FlameEmitter, GlowEmitter;
    kvtmath::Vec3 Origin;
    float Scale = 1;
};
