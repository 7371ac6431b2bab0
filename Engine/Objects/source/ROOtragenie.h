#pragma once

#include "Objects/source/EffectObject.h"

// Type "OTRAGENIE": a reflection in water. A wave runs down the model and pushes the rows of its net sideways. It runs
// by itself; puzzles may move the model along with what it reflects.
class CROOtragenie : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override { return RenderModels(); }

private:
    struct SProperties
    {
        float Amplitude = 1.5f;  // units
        float Speed = 5;         // radians a second
        float WaveFactor = 1.3f; // on the number of waves
        float Fade = 0;          // above 1: still at the pivot, in full swing this many model heights below it
    };

    void Ripple(kvtgame::CStaticObject3D& model) const;

    SProperties Own;
    std::vector<float> RestX; // of each corner
    float Phase = 0, StepTimer = 0;
};
