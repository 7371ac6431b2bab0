/*
 * Moves, turns and draws a single timber. SendTo and TurnLike set the goals, Update brings the
 * timber nearer to them step by step, and Arrive jumps there without a sound. Render works from
 * Place, Angle and the blends alone.
 */
#include "Levels/2-StillWater/Level_6_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>
#include <limits>

using kvtgame::CTriangleObject3D;
using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

constexpr float MoveSpeed = 1500;            // units a second
constexpr float TurnSpeed = 2.5f * FullTurn; // radians a second
constexpr float LooseDarkness = 0.5f;
constexpr Vec3 Raised{-8, 0, 16}; // in her hand
constexpr float LiftRate = 8;     // in a second
constexpr float LiftGlow = 0.3f, LiftDarkness = 0.7f, LiftSize = 0.08f;

float GetAngle(const CTriangleObject3D& mesh)
{
    const Vec3 direction = mesh.GetDirection3D();
    // Upright gives 0, a mesh that points to positive x a quarter turn below zero.
    return std::atan2(-direction.x, direction.z);
}

}

void CLevel_6_MG::STimber::TurnLike(const CTriangleObject3D* mesh)
{
    // Over no gap it keeps the angle it last aimed for.
    if (mesh)
    {
        TargetAngle = GetAngle(*mesh);
    }
}

void CLevel_6_MG::STimber::SendTo(const CTriangleObject3D* mesh)
{
    if (!mesh)
    {
        return;
    }
    TurnLike(mesh);
    Move = {};
    // One that is there already gets no flight, and so no sound of landing.
    if (Place != PlaceOf(mesh))
    {
        Move.StartSpeed(Place, PlaceOf(mesh), MoveSpeed);
    }
}

void CLevel_6_MG::STimber::Arrive()
{
    if (Move.Step(std::numeric_limits<float>::max()))
    {
        Place = Move.Place();
    }
    Angle = TargetAngle;
}

void CLevel_6_MG::STimber::Update(float dt, bool loose, bool lifted, bool pulses)
{
    if (Move.Running())
    {
        if (Move.Step(dt))
        {
            PlaySound(L"B6MG_Otpuskaem_dosku");
        }
        Place = Move.Place();
    }
    Approach(Angle, TargetAngle, TurnSpeed * dt);
    Approach(LooseBlend, loose, BlendRate * dt);
    Approach(Lift, lifted, LiftRate * dt);
    Approach(RejectTime, 0, dt);
    StepFlare(Pulse, pulses, dt);
}

void CLevel_6_MG::STimber::Render() const
{
    if (Object && RejectTime > 0)
    {
        // The same Object serves for both pictures, so the red one comes first and the true
        // position is set after it.
        SetPosition3D(PlaceOf(RejectedBy));
        SetAngleAxisY(GetAngle(*RejectedBy));
        Object->RenderColor(1, 0, 0, RejectTime);
    }
    SetPosition3D(Place + Raised * Lift);
    SetAngleAxisY(Angle);
    ScaleAll(1 + LiftSize * Lift, Object);
    if (Lift > 0)
    {
        // Counted from the raised timber: fully lifted it is 8 left and 16 up, its shadow 16 right
        // and 32 down from there.
        RenderShadow(-2 * Raised.x * Lift, -2 * Raised.z * Lift, LiftDarkness);
    }
    DrawGlowing(Object, std::max(Pulse, LiftGlow * Lift));
    if (LooseBlend > 0)
    {
        // Without an offset, and after the timber, so it darkens the timber itself.
        RenderShadow(0, 0, LooseDarkness * LooseBlend);
    }
}
