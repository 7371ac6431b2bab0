#pragma once

#include "Objects/source/EffectObject.h"
#include "Objects/source/EffectTools.h"

// LAMPA: a glow that flickers or pulses. It holds its dark level, switches on, holds its lit level and switches off,
// with times and levels that are fixed or drawn by chance.
class CLampa : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;

private:
    // The rules for being lit, or for being dark.
    struct SSide
    {
        float Level = 0;
        float Hold = 0;                      // seconds
        int RandomLevel = 0, RandomHold = 0; // not 0: anything up to the other side's level; anything up to Hold
        RangeValue Switch;                   // seconds for getting here, before the hold
        float Fade = 0;                      // without those: seconds for getting here, within the hold
    };

    void ReadSides(const TiXmlElement* properties);
    void NextState();
    float GetLevel() const;

    SSide Lit, Dark;
    bool On = false;             // lit, or on the way there
    bool Switching = false;      // on the way
    float Clock = 0, Period = 0; // seconds in this state, and of it
    float From = 0, To = 0;      // levels
    float FadeTime = 0;          // seconds from the one to the other
};
