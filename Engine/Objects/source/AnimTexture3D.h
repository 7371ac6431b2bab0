#pragma once

#include "Objects/source/EffectObject.h"

// ANIMTEXTURE3D: a model that shows numbered pictures in turn, for ever: simmering soup, a flickering screen. The
// pictures are "<BaseTexture>01.tga" and all that follow it without a gap.
class CAnimTexture3D : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;

private:
    float DeltaTime = 0; // seconds for each picture; 0: the first stays
    float Clock = 0;     // seconds since the last change
    size_t Frame = 0;
};
