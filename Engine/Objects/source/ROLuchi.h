#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"

namespace kvtgame {

// A value that wanders for ever: from 0 in a straight line to a target drawn by chance, from there to the next.
class CPPMoveSystemTimeOld
{
public:
    RangeValue Time; // seconds from one target to the next
    RangeValue Target;

    void Advance(float dt);
    float GetValue() const;

private:
    float From = 0, To = 0;
    float Elapsed = 0, Duration = 0; // seconds
};

}

// LUCHI: rays of light that swell and fade. The model may be drawn a second time as added light, which wanders by a
// track of its own. Puzzles place and turn the model themselves (GetModel).
class CROLuchi : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;

private:
    kvtgame::CPPMoveSystemTimeOld Main, Glow;
    int Overlay = 0; // not 0: the main pass is added light too
};
