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
    struct STrip
    {
        kvtmath::Vec3 Point;
        float Zoom = 0, Hole = 0; // 0: 2
        float Speed = 1;          // there in half a second, back in one
    };

    void Reset(kvtgame::CStaticObject3D* hole); // the model belongs to the game panel, may be null
    bool Start(const STrip& trip);              // false unless idle
    bool Jump(const STrip& trip);               // stands at the point at once; twice as fast on the way back
    bool Return();                              // false unless holding
    void MoveTo(const kvtmath::Vec3& point);    // while it holds
    void Stop();                                // back at once
    void Update(float dt);
    void RenderHole() const;

    EState GetState() const { return State; }
    bool IsMoving() const { return State == Going || State == Returning; }
    float GetZoom() const { return 1 + (Trip.Zoom - 1) * Nearness; }
    const kvtmath::Vec3& GetOffset() const { return Offset; } // the point of the scene in the middle of the view

private:
    void TakePlace(float nearness);

    kvtgame::CStaticObject3D* Hole = nullptr;
    EState State = Idle;
    STrip Trip;
    float Progress = 0;         // of the running way, 0 to 1
    float Nearness = 0;         // 0 at rest, 1 at the point
    kvtmath::Vec3 Away, Offset; // Offset at the point, and now
    kvtmath::Vec3 HolePos;
};
