#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"
#include "Objects/source/Points.h"

// RAIN: streaks that fall from a line above the view, each along its own way. The wind swells and drops every ten
// seconds.
class CRORain : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    int UnLoad(unsigned flags) override; // the drops in flight are gone
    void Release() override;

private:
    struct SProperties
    {
        float Interval = 0.1f; // seconds between two drops
        RangeValue Line{-650, 650};
        RangeValue Fall{800, 1200}, Wind{50, 200}; // units a second
        float Size = 32;                           // half the width of a streak, a quarter of its length
        float Alpha = 0.15f;
    };

    void AddDrop();

    SProperties Own;
    PointsSystem Drops;
    float Clock = 0;     // seconds since the last drop
    float WindPhase = 0; // 0 to 1
};
