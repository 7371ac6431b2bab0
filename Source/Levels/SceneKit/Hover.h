/*
 * Lights the piece that the pointer would pick and answers its index, so a puzzle can call it once
 * a frame for both.
 */
#pragma once

#include "Levels/SceneKit/Pieces.h"

struct AnyPiece
{
    bool operator()(const auto& /*piece*/) const { return true; }
};

// PickNearest, and the piece that it answers glows.
template <class Pieces, class Allowed = AnyPiece>
int LightNearest(Pieces& pieces, const Pointer& pointer, float dt, const GlowRule& rule, Allowed allowed = {})
{
    const int nearest = PickNearest(pieces, pointer, allowed);
    for (int i = 0; i < std::ssize(pieces); ++i)
    {
        // All pieces are stepped, so the glow can leave the former one.
        StepGlow(pieces[size_t(i)].OverlayAmount, i == nearest, dt, rule, pointer.Finger);
    }
    return nearest;
}
