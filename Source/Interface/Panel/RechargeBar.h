#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <array>

// The picture that stands in for the hint or skip button while it recharges: a mask slides off to the right and
// uncovers more and more of it. The companion form of the game panel owns, places and draws both bars.
class CRechargeBar
{
public:
    // The models are `name`, and the same with "Loader" and "Alpha" behind it.
    void Load(Str file, Str name, float depth, unsigned flags);
    void Release();
    std::array<kvtgame::CStaticObject3D*, 3> GetModels() { return {&Loader, &Mask, &Top}; }

    void SetMaskShift(float shift) { MaskShift = shift; } // units; 0 covers everything
    bool CanFill() const;                                 // it has the models for it
    void RenderEmpty() { Top.Render(); }
    void RenderFilling(float secondsLeft);

private:
    kvtgame::CStaticObject3D Loader, Mask, Top;
    float MaskShift = 0;
};
