#pragma once

#include "Levels/BaseLevel.h"

#include <deque>

// The Kiln Steps. The script builds the rocket; the class only shakes the view when it goes off.
class CLevel_16 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    void Start();
    void BeginShake();
    void BeginSegment();
    void ShakeStep(float dt);

    std::deque<kvtmath::Vec3> ShakePath;        // the view slides from its rest to each of these in turn
    float SegmentTime = 0, SegmentDuration = 0; // seconds of the way to the first: left, and in all
};
