#pragma once

#include "Objects/source/EffectObject.h"

// Base of the effects that show one of several models of one thing: the frames of a flame, open and shut eyes. It has
// no place of its own. Each model stands where it was drawn until somebody places or turns the object; then all do.
class CModelSet : public CEffectObject
{
public:
    void SetPosition3D(const kvtmath::Vec3& position) override;
    kvtmath::Vec3 GetPosition3D() const override; // of the first model
    void SetDirection3D(const kvtmath::Vec3& direction) override;
    void SetUp3D(const kvtmath::Vec3& up) override;
    void SetRender2D(bool on) override { SetModelsRender2D(on); }
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }
};
