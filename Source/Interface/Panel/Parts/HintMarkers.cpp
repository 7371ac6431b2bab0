#include "Interface/Panel/Parts/HintMarkers.h"

#include "App/Source/DevConsole.h"
#include "Levels/BaseLevel.h"
#include "Tavo/Core/Find.h"

#include <algorithm>
#include <cmath>

using kvtmath::Mat4;
using kvtmath::Vec3;

namespace {

// Seconds
constexpr float MarkerLife = 3.5f;
constexpr float SecondMarkerDelay = 0.75f;
constexpr float SecondCometDelay = 0.2618f; // half a turn behind the first
constexpr float PanelComesIn = 0.5f, ItemHintLife = 4.7f;
constexpr float TargetFadeIn = 0.7f, TargetFadeOut = 0.5f;

constexpr float CometSpeed = 900; // units a second
constexpr float TargetAlpha = 0.6f;

struct SCometPlace
{
    Vec3 Place;
    float Arrived; // 0 at the start, 1 on the circle
};

// Straight to the circle round the goal, which it meets as a tangent, then round and round.
SCometPlace GetCometPlace(const Vec3& start, const Vec3& goal, float radius, float time)
{
    const float distance = kvtmath::Distance2D(start, goal);
    const float entryAngle =
        std::atan2(goal.z - start.z, goal.x - start.x) + (distance > radius ? std::acos(radius / distance) : 0);
    const auto onCircle = [&](float angle) { return goal + Vec3{std::cos(angle), 0, std::sin(angle)} * radius; };

    const float flightTime = kvtmath::Distance2D(start, onCircle(entryAngle)) / CometSpeed;
    if (time < flightTime)
    {
        return {kvtmath::Lerp(start, onCircle(entryAngle), time / flightTime), time / flightTime};
    }
    return {onCircle(entryAngle - (time - flightTime) * CometSpeed / radius), 1};
}

void StopComets(CHintMarkers::SHintMarker& marker)
{
    constexpr int atOnce = 2;
    for (ParticleEngine::CParticleEffect& effect : marker.Effects)
    {
        effect.Stop(atOnce);
    }
}

Mat4 Blend(const Mat4& from, const Mat4& to, float t)
{
    Mat4 result;
    std::ranges::transform(from.m, to.m, result.m, [&](float a, float b) { return std::lerp(a, b, t); });
    return result;
}

}

void CHintMarkers::Load(float circleRadius, float targetLift)
{
    HintCircleRadius = circleRadius;
    TargetLift = targetLift;
    for (SHintMarker& marker : Markers)
    {
        for (ParticleEngine::CParticleEffect& effect : marker.Effects)
        {
            effect.LoadEffect(L"Data\\Particles\\Hint", KVT_LM_TEXTURES);
        }
        End(marker);
    }
}

// ---- Beginning and end

void CHintMarkers::Show(int index, const Vec3& point, const CBaseBack* owner,
                        std::optional<kvtgame::CStaticObject3D> target)
{
    HintTarget = std::move(target);
    HintTargetPosition = HintTarget ? HintTarget->GetPosition3D() : Vec3{};
    Start(Markers[size_t(index)], point, owner);
}

void CHintMarkers::ShowOnPanel(const Vec3& point)
{
    if (!Markers[1].Active) // else it is the place for this item
    {
        HintTarget.reset();
    }
    ItemHintTime = 0;
    Start(Markers[0], point, nullptr);
}

void CHintMarkers::Start(SHintMarker& marker, const Vec3& point, const CBaseBack* owner)
{
    End(marker);
    marker.Active = true;
    marker.Position = point;
    marker.Owner = owner;
    marker.AutoPlayReport = g_AutoPlayMode != 0;
    if (g_AutoPlayMode != 0)
    {
        return;
    }
    for (ParticleEngine::CParticleEffect& effect : marker.Effects)
    {
        effect.SetWorldMatrix3D({});
        effect.SetPosition3D(SlideAnchor);
        effect.Start(true);
        effect.Update(0, nullptr);
    }
}

void CHintMarkers::End(SHintMarker& marker)
{
    marker.Active = false;
    marker.Time = 0;
    StopComets(marker);
}

void CHintMarkers::Hide()
{
    std::ranges::for_each(Markers, End);
}

void CHintMarkers::StopParticles()
{
    std::ranges::for_each(Markers, StopComets);
    ItemHintTime.reset();
}

void CHintMarkers::Forget(const CBaseBack* scene)
{
    for (SHintMarker& marker : Markers)
    {
        if (marker.Owner == scene)
        {
            End(marker);
            marker.Owner = nullptr;
            marker.AutoPlayReport = false;
        }
    }
}

void CHintMarkers::Reset()
{
    for (const SHintMarker& marker : Markers)
    {
        Forget(marker.Owner);
    }
    ItemHintTime.reset();
    HintTarget.reset();
}

// ---- Automatic play

bool CHintMarkers::HasAutoPlayReport() const
{
    return std::ranges::any_of(Markers, &SHintMarker::AutoPlayReport);
}

void CHintMarkers::ReportToAutoPlay()
{
    if (SHintMarker* marker = kvt::FindIf(Markers, &SHintMarker::AutoPlayReport))
    {
        marker->AutoPlayReport = false;
        g_AutoPlayTargetPending = 1;
        g_AutoPlayTarget = kvtmath::Transform(marker->Position, GetSceneMatrix(*marker));
    }
}

// ---- Frame

// The way back lies on the panel, and keeps its place however the scene is zoomed.
Mat4 CHintMarkers::GetSceneMatrix(const SHintMarker& marker) const
{
    const bool isWayBack = HintTarget && g_pPortalTriangle &&
                           kvtmath::Distance2D(HintTargetPosition, g_pPortalTriangle->GetPosition3D()) <= 1;
    Mat4 matrix;
    if (marker.Owner && !isWayBack)
    {
        marker.Owner->GetCameraMatrix(matrix);
    }
    return matrix;
}

void CHintMarkers::Update(float dt)
{
    const bool panelComes = ItemHintTime && *ItemHintTime <= PanelComesIn;
    if (!panelComes)
    {
        Fly(Markers[0], dt);
        if (!Markers[0].Active || Markers[0].Time >= SecondMarkerDelay)
        {
            Fly(Markers[1], dt);
        }
    }
    if (ItemHintTime && (*ItemHintTime += dt) > ItemHintLife)
    {
        ItemHintTime.reset();
    }
}

void CHintMarkers::Fly(SHintMarker& marker, float dt)
{
    if (!marker.Active)
    {
        return;
    }
    marker.Time += dt;
    if (marker.Time > MarkerLife)
    {
        End(marker);
        return;
    }
    const Mat4 scene = GetSceneMatrix(marker);
    float time = marker.Time;
    for (ParticleEngine::CParticleEffect& effect : marker.Effects)
    {
        if (time > 0)
        {
            // It leaves from a point of the screen and arrives at a point of the scene.
            const SCometPlace comet = GetCometPlace(SlideAnchor, marker.Position, HintCircleRadius, time);
            effect.SetPosition3D(comet.Place);
            effect.SetWorldMatrix3D(Blend({}, scene, comet.Arrived));
            effect.Update(dt, nullptr);
        }
        time -= SecondCometDelay;
    }
}

void CHintMarkers::RenderEffects()
{
    for (SHintMarker& marker : Markers)
    {
        for (ParticleEngine::CParticleEffect& effect : marker.Effects)
        {
            effect.Render();
        }
    }
}

bool CHintMarkers::RenderTarget()
{
    for (const SHintMarker& marker : Markers)
    {
        if (marker.Active && HintTarget)
        {
            const float shown =
                std::min({marker.Time / TargetFadeIn, (MarkerLife - marker.Time) / TargetFadeOut, 1.0f});
            HintTarget->SetWorldMatrix3D(GetSceneMatrix(marker));
            RenderAt(&*HintTarget, HintTargetPosition + Vec3{0, 0, TargetLift}, shown * TargetAlpha);
        }
    }
    return std::ranges::any_of(Markers, &SHintMarker::Active);
}
