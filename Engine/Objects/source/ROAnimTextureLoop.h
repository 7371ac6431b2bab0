#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"

// ANIM_TEXTURE_LOOP: a model whose picture runs through up to 32 numbered files, forwards or backwards, in a colour of
// its own: steam, running water. Once stopped it keeps the picture that it has.
class CROAnimTextureLoop : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Stop(int mode) override; // back to the start of the loop; 1 ends it
    void Pause() override { Run.Paused = true; }
    void UnPause() override { Run.Paused = false; }

private:
    RunState Run;
    float Rate = 1;  // passes a second; negative: backwards
    float Phase = 0; // 0 to 1
    float TintAlpha = 1;
};
