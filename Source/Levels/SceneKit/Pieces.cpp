#include "Levels/SceneKit/Pieces.h"

#include "Helpers/source/Motion.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

constexpr Vec3 Red{1, 6 / 255.f, 13 / 255.f}, Green{6 / 255.f, 1, 13 / 255.f};

void Draw(kvtgame::CStaticObject3D* model)
{
    if (model)
    {
        model->Render();
    }
}

void Turn(kvtgame::CBaseGeometryObject* object, float angle)
{
    if (object)
    {
        object->SetAngleAxisY(angle);
    }
}

}

Vec3 PlaceOf(const kvtgame::CBaseGeometryObject* object)
{
    const Vec3 place = object ? object->GetPosition3D() : Vec3{};
    return {place.x, 0, place.z};
}

void SPiece::Render() const
{
    Draw(Object);
}

void SPiece::RenderShadow(float dx, float dz, float darkness, const Vec3& color) const
{
    if (Object)
    {
        Object->RenderShadow(dx, dz, darkness, color);
    }
}

void SPiece::RenderTinted(const Vec3& tint, float strength) const
{
    if (Object)
    {
        Object->RenderColor(tint.x, tint.y, tint.z, strength); // its own alpha counts anyway
    }
}

void SPiece::GoHome() const
{
    if (Object)
    {
        Object->LoadPos();
        Object->SetAngleAxisY(0);
    }
}

void SPiece::SetAlpha(float alpha) const
{
    if (Object)
    {
        Object->SetAlpha(alpha);
    }
}

void SPiece::SetPosition3D(const Vec3& place) const
{
    PlaceAll(place, Object);
}

void SPiece::SetAngleAxisY(float angle) const
{
    Turn(Object, angle);
}

Vec3 SPiece::GetPositionXZ() const
{
    return PlaceOf(Object);
}

void SPiecePair::SetPosition3D(const Vec3& place) const
{
    PlaceAll(place, Object, Second);
}

void SPiecePair::SetAngleAxisY(float angle) const
{
    Turn(Object, angle);
    Turn(Second, angle);
}

Vec3 SPiecePair::GetSecondPositionXZ() const
{
    return PlaceOf(Second);
}

void SOverlayPiece::Render() const
{
    DrawGlowing(Object, OverlayAmount);
}

void SLineSegment::RenderIfShown() const
{
    Draw(Shown ? Object : nullptr);
}

void SLineSegment::RenderRed() const
{
    if (Shown)
    {
        RenderTinted(Red);
    }
}

void SLineSegment::RenderGreen() const
{
    if (Shown)
    {
        RenderTinted(Green);
    }
}

void SLinePoint::Render() const
{
    Marked ? RenderTinted(Green) : SPiece::Render();
}

void SLinePoint::RenderRed() const
{
    if (Marked)
    {
        RenderTinted(Red);
    }
}

bool SCloseBookButton::Update(const Pointer& pointer)
{
    Hover = pointer.Over(HitMesh);
    return Hover && pointer.Pressed;
}

void SCloseBookButton::Render() const
{
    Draw(Hover ? Selected : Default);
}

void StepGlow(float& glow, bool on, float dt, const GlowRule& rule, bool rest)
{
    if (!rest)
    {
        glow = std::clamp(glow + (on ? rule.Up : -rule.Down) * dt, 0.f, rule.Cap);
    }
}

void StepFlare(float& glow, bool waits, float dt)
{
    Approach(glow, 0, dt);
    if (waits && glow == 0)
    {
        glow = 1;
    }
}

float PulseGlow(float seconds, float cap)
{
    constexpr float rate = 2;
    return std::abs(std::remainder(cap + rate * seconds, 2 * cap));
}

void DrawGlowing(kvtgame::CStaticObject3D* model, float glow)
{
    if (model)
    {
        model->Render();
        model->RenderAsOverlay(glow);
    }
}
