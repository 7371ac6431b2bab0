/*
 * Flies a crystal along a queue of poses, one eased leg at a time. Send starts the first leg; each
 * Step shows a pose between From and the front of Way, and a finished leg drops that front and
 * starts the next from where the crystal stands. Put, and TurnTo through it, break the flight off.
 */
#include "Levels/5-FarLight/SparkCrystal.h"

#include "Tavo/Math/Angles.h"

#include <cmath>

namespace {

constexpr float LegRate = 2; // in a second

float NearTo(float angle, float other) // the same direction, at most half a turn away
{
    return other + std::remainder(angle - other, kvtmath::FullTurn);
}

}

CSparkCrystal::CSparkCrystal(kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* mesh)
    : SOverlayPiece{{model}, mesh}, OwnPin(PlaceOf(mesh)), Now{OwnPin}
{}

void CSparkCrystal::Show(const SPose& pose)
{
    Now = pose;
    PlaceAll(pose.Place, Object, HitMesh);
    SetAngleAxisY(pose.Angle);
    if (HitMesh)
    {
        HitMesh->SetAngleAxisY(pose.Angle);
    }
}

void CSparkCrystal::Put(const SPose& pose)
{
    Way.clear();
    Leg = {};
    Show(pose);
}

void CSparkCrystal::Send(std::deque<SPose> way)
{
    Way = std::move(way);
    BeginLeg();
}

void CSparkCrystal::BeginLeg()
{
    if (!Way.empty())
    {
        // From 350 to 10 degrees the leg begins at -10, so the lerp crosses 20 degrees and not
        // 340.
        From = {Now.Place, NearTo(Now.Angle, Way.front().Angle)};
        Leg.Start(LegRate);
    }
}

bool CSparkCrystal::Step(float dt)
{
    if (!Leg.Running())
    {
        return false;
    }
    const bool arrives = Leg.Step(dt);
    const float share = EaseCos(Leg.T());
    const SPose& to = Way.front();
    Show({kvtmath::Lerp(From.Place, to.Place, share), std::lerp(From.Angle, to.Angle, share)});
    if (arrives)
    {
        Way.pop_front();
        BeginLeg();
    }
    // An idle crystal has returned false above, so this is true just once, in the step that ends
    // the last leg.
    return !Leg.Running();
}

void CSparkCrystal::TurnTo(float angle, float step)
{
    float now = NearTo(Now.Angle, angle);
    Approach(now, angle, step);
    Put({Now.Place, now});
}
