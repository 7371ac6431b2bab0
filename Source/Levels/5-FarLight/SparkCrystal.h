#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Pieces.h"

#include <deque>

// A crystal of the last spark. It turns about its hole, and may be sent from pose to pose.
class CSparkCrystal : public SOverlayPiece
{
public:
    struct SPose
    {
        kvtmath::Vec3 Place;
        float Angle = 0; // radians
    };

    CSparkCrystal() = default;
    CSparkCrystal(kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* mesh); // as drawn: on its own bracket

    void Put(const SPose& pose);          // ends its way
    void Send(std::deque<SPose> way);     // it turns the short way round
    bool Step(float dt);                  // true: it has come to the end of its way
    void TurnTo(float angle, float step); // not farther than the step

    bool IsFlying() const { return Leg.Running(); }
    const SPose& GetPose() const { return Now; }
    const kvtmath::Vec3& GetOwnPin() const { return OwnPin; }

private:
    void Show(const SPose& pose);
    void BeginLeg();

    kvtmath::Vec3 OwnPin;
    SPose Now, From;
    std::deque<SPose> Way; // its poses from now on
    Timer Leg;             // to the first of them
};
