#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"

#include <string>
#include <vector>

namespace ParticleEngine {

class CEmiter;

// Sparks, dust, smoke or splashes that come out of one place: everything small that flies, glows and fades. What it
// looks like stands in a file of its own ("Data\Particles\Hint.xml"). Scenes, windows and puzzles own effects and
// start, move and stop them; an effect whose file does not say otherwise runs from loading on.
class CParticleEffect : public kvtgame::CBaseGeometryObject
{
public:
    CParticleEffect();
    ~CParticleEffect() override;

    bool LoadEffect(const std::wstring& path, unsigned flags); // without extension: "Data\Particles\Hint"
    using CBaseGeometryObject::Load;
    int Load(unsigned flags) override;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override; // Path
    int UnLoad(unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;

    void Start(bool restart, float ahead = 0); // restart: from an empty effect; ahead: seconds gone at once
    void Stop(int mode) override;              // 3: no new particles, the living end; others: gone at once
    void Clear();                              // living particles vanish, the emitter goes on
    bool IsEffectWorkEnd() const;              // not started, or has ended and is empty
    int GetCountParticle() const;

    // SetPosition3D moves the emitter: living particles stay behind as a trail. This moves both.
    void SetPosition3DWithParticles(const kvtmath::Vec3& p);

    kvtmath::AABBox3 GetAABBoxPr() const override; // the area of birth

private:
    std::vector<CEmiter> Emiters;
};

}
