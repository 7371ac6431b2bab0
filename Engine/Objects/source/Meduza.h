#pragma once

#include "Objects/source/EffectObject.h"

class CSimpleFrameAnim;

// Type "MEDUZA_ANIM": a jellyfish that swims up through the left half of the view in strokes, waits, and comes again
// from below. Each stroke plays its frames once. It runs by itself.
class CMeduza : public CEffectObject
{
public:
    using CEffectObject::Load;
    int32_t Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags) override;
    void Release() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    int Render() override;
    void LoadTransformForMesh() override;

    // For scenes that steer it. The first two answer how many strokes a crossing has from now on.
    int AttachFrameAnim(std::unique_ptr<CSimpleFrameAnim> frames); // in place of its own; it comes at once
    int SetStep(int step);
    void SetAnimScale(float scale);

    kvtmath::Vec3 GetSwimmer() const; // where it is just now
    int GetStrokeCounter() const { return Strokes; }
    int GetStrokeCount() const; // of one crossing; it ends well above the view

private:
    void BeginCrossing();
    void Swim(float dt);

    CSimpleFrameAnim* Frames = nullptr;
    float Scale = 1;
    int Step = 100;                       // units a stroke
    int SpareStrokes = 5;                 // beyond the height of the view
    float PauseTime = 10, PauseTimer = 0; // seconds
    bool Crossing = false;
    int Strokes = 0;    // begun in this crossing
    float Progress = 0; // of the stroke
    float Side = -1;    // to which it bulges
    kvtmath::Vec3 StrokeStart;
};
