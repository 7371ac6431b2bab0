#pragma once

#include "Tavo/Math/Math.h"

// One moth: it flutters about its home in short straight flights, and darts off when danger comes near.
class MothFlight
{
public:
    enum EDirection
    {
        Up,
        Right,
        Down,
        Left,
        Hovering,
        DirectionCount
    };

    static kvtmath::Vec3 PickHome(); // anywhere in the upper sky
    explicit MothFlight(const kvtmath::Vec3& home) : Position(home), Home(home), From(home), To(home) {}

    void Update(float dt, const kvtmath::Vec3& danger, float fearRadius);

    kvtmath::Vec3 GetPosition() const { return Position; }
    EDirection GetDirection() const { return Direction; } // of its last calm flight

private:
    void Flee(const kvtmath::Vec3& danger);
    void Wander();
    void UpdateDirection();

    kvtmath::Vec3 Position, Home, From, To;
    EDirection Direction = Hovering;
    float Phase = 1, Speed = 1; // of this flight: 0 to 1, and flights a second
    bool Fleeing = false;
};
