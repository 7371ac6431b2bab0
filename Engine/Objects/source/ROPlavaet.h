#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/Wave.h"

// Type "PLAVAET": one model that floats, to and fro on one wave and up and down on another: a boat, a leaf on a pond.
// It runs by itself.
class CROPlavaet : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override { return RenderModels(); }
    void LoadTransformForMesh() override;

private:
    Wave Drift{4, 0.5f}, Heave{1, 0.7f}; // along x and z
};
