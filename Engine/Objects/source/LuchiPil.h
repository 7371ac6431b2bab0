#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"

// Type "LUCHIPIL": rays of light with dust in them. The rays are drawn once as they are, then once more for each
// layer of dust, as light and seen through the dust's picture. Their brightness may wander. It runs by itself.
class CLuchiPil : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;

private:
    struct SProperties
    {
        RangeValue Delays, Targets; // seconds between two targets; of the brightness
        float GlideSpeed = 1;       // a second
    };
    struct SLayer // in parts of the dust's picture
    {
        float U = 0, V = 0;
        float ScaleU = 1, ScaleV = 1;
        float Speed = 0; // a second, downwards
    };

    void LoadDust(const TiXmlElement* properties, unsigned flags);
    void StepBrightness(float dt);

    std::vector<SLayer> Layers;
    kvtcore::CTexture Dust;
    int32_t DustSetting = -1;

    SProperties Own;
    float UntilTarget = 0; // seconds
    float Brightness = 1, Target = 1;
};
