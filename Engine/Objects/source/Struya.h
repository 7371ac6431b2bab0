#pragma once

#include "Objects/source/EffectObject.h"

// STRUYA: water from a spout. Its model grows down from its pivot, widens, flows, and dwindles to a thread; all the
// while one or more layers of its picture run through it.
class CStruya : public CEffectObject
{
public:
    enum class EPhase // the numbers of the attribute State
    {
        Off = -1,
        Begin,
        Widen,
        Flow,
        End
    };

    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void Release() override;
    void SetAlpha(float alpha) override; // clamped

    // hold: it flows until it is stopped. force: jumps to the start of that phase. Else a stream that runs goes on, and
    // one that dwindles swells again.
    void SetState(bool hold, EPhase phase, bool force);
    bool IsOff() const { return Phase == EPhase::Off; }
    void Stop(int mode) override; // 0: gone at once; else it runs out

private:
    struct STimes // seconds
    {
        float Begin = 0, Widen = 0, Flow = 0, End = 0;
    };
    struct SLayer
    {
        float V = 0;
        float Speed = 0; // pictures a second, downwards
    };

    void StepBegin(float dt);
    void StepEnd(float dt);

    STimes Times;
    std::vector<SLayer> Layers;
    EPhase Phase = EPhase::Off;
    bool Hold = false;
    float Timer = 0;                       // seconds of flowing
    float Length = 1, Width = 1, Fade = 0; // 0 to 1
};
