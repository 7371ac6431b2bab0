#pragma once

#include "Tavo/Math/Math.h"

namespace kvtgame {
class CStaticObject3D;
}

// The camera's trip to a point of the scene and back: the picture grows about the point, and a dark model with a hole
// leaves only that spot bright. Scripts start it, the scene steps it and takes zoom and offset into its matrix.
class CCameraTravel
{
public:
    enum EState
    {
        Idle = 0,
        Going = 1,
        Holding = 2,
        Returning = 3
    };
    enum class EStep
    {
        None,
        Moved,   // the scene's matrix is to be worked out anew
        Arrived, // holding from now on
        Returned // idle from now on
    };
    struct STrip
    {
        kvtmath::Vec3 Point;
        float Zoom = 0, Hole = 0; // 0: 2
        float Speed = 1;
        int Flag = 0;
    };

    void Reset(kvtgame::CStaticObject3D* hole); // the model belongs to the game panel, may be null
    bool Start(const STrip& trip);              // false while one runs
    bool Jump(const STrip& trip);               // stands at the point at once, and twice as fast on the way back
    bool Return();                              // false unless holding
    EStep Update(float dt);
    void SetOffset(const kvtmath::Vec3& point); // only while holding
    void RenderHole() const;

    EState GetState() const { return State; }
    float GetZoom() const { return Zoom; }
    const kvtmath::Vec3& GetOffset() const { return Offset; }
    float GetObjectsAlpha() const { return ObjectsAlpha; } // of the objects that make room for it

private:
    void KeepInPicture();
    void PlaceHole(float alpha) const;

    kvtgame::CStaticObject3D* Hole = nullptr;
    EState State = Idle;
    STrip Trip;
    float Progress = 0;
    float Zoom = 1, ZoomStart = 1, ZoomTarget = 1;
    float HoleScale = 2, HoleStart = 2, HoleTarget = 2;
    kvtmath::Vec3 Offset, OffsetStart, OffsetTarget;
    kvtmath::Vec3 HolePos{0, 245, 0};
    float ObjectsAlpha = 1;
};
