#pragma once

#include "Objects/source/EffectTools.h"
#include "Objects/source/ModelSet.h"

// Type "GLAZA": eyes that blink. Two clocks shut them for a moment, each at its own uneven pace; when both strike
// close together it is a double blink. It runs by itself.
class CGlaza : public CModelSet
{
public:
    using CModelSet::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void SetScaleXZ(float scale);

private:
    struct SClock // seconds
    {
        RangeValue Intervals;
        float UntilBlink = 0;
        float ShutFor = 0;
        bool Shut = false;

        void Step(float dt, float shutTime);
    };

    kvtgame::CStaticObject3D *ShutEyes = nullptr, *OpenEyes = nullptr;
    SClock Blink{{2, 3}}, DoubleBlink{{4, 3}};
    float ShutTime = 0; // seconds, the same for every blink
};
