#pragma once

#include "Levels/SceneKit/Pointer.h"

// The step of what moves between two clicks. Who clicks on need not wait for it: it arrives, and the click counts.
inline float Hurry(float dt, const Pointer& pointer)
{
    constexpr float longerThanAnyMotion = 60; // seconds
    return pointer.Pressed ? longerThanAnyMotion : dt;
}
