#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/Playable.h"

namespace kvtgame {
class CModelAnimation3D;
}

// Type "ANIMATION3D": one animation of a file in Data/Animation, played where a model of the scene stands: a crane at
// work. It starts by itself; scripts stop it and start it again.
class CAnimObject3D : public CEffectObject, public CPlayable
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void RenderAsOverlay(float k);
    void SetRender2D(bool on) override { SetModelsRender2D(on); }
    void SetRenderSettings(const std::wstring& name);

    // Animations are rows of models and have nothing to blend: a blended play only leaves the grid of pixels.
    void Start(); // as its properties say
    void Play();
    void PlayLoop();
    void PlayBlend();
    void PlayBlendLoop() { PlayLoop(); }
    void PlayMode(int mode) override; // 0 to 4: the five above
    void Stop(int mode) override;     // 1: always; 0: unless it is endless
    int IsState() const;              // 0 plays, 2 does not

private:
    kvtgame::CModelAnimation3D* Animation = nullptr;
    bool Endless = true, Blend = false;
};
