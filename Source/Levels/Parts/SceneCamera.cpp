#include "Levels/Parts/SceneCamera.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"

#include <algorithm>
#include <cmath>

void CSceneCamera::Reset(bool locked)
{
    Matrix = OwnOffset = {};
    Rest = {};
    GlideLeft = 0;
    Locked = locked;
    Trip.Reset(nullptr);
}

void CSceneCamera::TakeHole(kvtgame::CStaticObject3D* hole)
{
    if (hole)
    {
        hole->SetRender2D(false);
        hole->Load(KVT_LM_TEXTURES); // as large as the view: reading it would hold up the first trip
    }
    Trip.Reset(hole);
}

void CSceneCamera::UpdateMatrix()
{
    Rest.KeepInside(BaseAppSettings.ScreenWidth, BaseAppSettings.ScreenHeight);

    const float zoom = Trip.GetZoom();
    const kvtmath::Vec3 shift = Rest.Pan - Trip.GetOffset() * zoom;
    Matrix = OwnOffset;
    Matrix.m[0] += zoom + Rest.Scale - 2;
    Matrix.m[10] += zoom + Rest.Scale - 2;
    Matrix.m[12] += shift.x;
    Matrix.m[14] += shift.z + Scene.GetViewOffsetY();
}

void CSceneCamera::Pose(float scale, const kvtmath::Vec3& place)
{
    Matrix = {};
    Matrix.m[0] = Matrix.m[10] = scale;
    Matrix.m[12] = place.x;
    Matrix.m[14] = place.z;
}

// ---- At rest

void CSceneCamera::StepByHand(Cursor cursor)
{
    const bool free = !Locked && GlideLeft <= 0 && g_pGamePanel && g_pGamePanel->IsTapMove();
    if (free && cursor && Rest.Step(cursor, true))
    {
        Scene.UpdateCameraMatrix();
    }
}

void CSceneCamera::GlideToRest(float vertical, bool atOnce)
{
    if (Scene.IsRegion() || GlideLeft > 0)
    {
        return;
    }
    GlideFrom = Rest;
    GlideTo = {0, 0, std::clamp(vertical, -1.f, 1.f) * BaseAppSettings.InterfaceOffsetY};
    GlideLeft = 1;
    if (atOnce)
    {
        UpdateGlide(1);
    }
}

void CSceneCamera::GlideToSee(const SBackObject& entry, const kvtmath::Vec3& place)
{
    constexpr float top = 276, bottom = -156; // what lies beyond pulls the view its way
    constexpr float worthMoving = 0.1f;
    const float height = Matrix.m[14];
    const float room = BaseAppSettings.InterfaceOffsetY;
    const float now = room == 0 ? 0 : std::clamp(height / room, -1.f, 1.f);
    const bool onPanel = entry.Triangle && entry.Triangle.get() == g_pPortalTriangle; // always in view

    const float z = height + place.z;
    const float wanted = onPanel ? now : z > top ? 1 : z < bottom ? -1 : now;
    GlideToRest(std::abs(wanted - now) >= worthMoving ? wanted : now, false);
}

void CSceneCamera::UpdateGlide(float dt)
{
    if (GlideLeft <= 0)
    {
        return;
    }
    GlideLeft = std::max(0.f, GlideLeft - dt);
    Rest = {}; // a drag ends here
    Rest.Pan = kvtmath::Lerp(GlideTo, GlideFrom.Pan, GlideLeft);
    Rest.Scale = std::lerp(1.f, GlideFrom.Scale, GlideLeft);
    Scene.UpdateCameraMatrix();
}

void CSceneCamera::FitToViewHeight(float height)
{
    if (height > BaseAppSettings.ScreenHeight)
    {
        Rest = {};
        Rest.Scale = BaseAppSettings.ScreenHeight / height;
        GlideLeft = 0;
        Scene.UpdateCameraMatrix();
    }
}

// ---- Trips

bool CSceneCamera::GoTo(const CCameraTravel::STrip& trip)
{
    const bool goes = Trip.Start(trip);
    Scene.UpdateCameraMatrix();
    return goes;
}

bool CSceneCamera::JumpTo(const CCameraTravel::STrip& trip)
{
    const bool jumps = Trip.Jump(trip);
    Scene.UpdateCameraMatrix();
    return jumps;
}

void CSceneCamera::MoveTo(const kvtmath::Vec3& point)
{
    Trip.MoveTo(point);
    Scene.UpdateCameraMatrix();
}

bool CSceneCamera::Return()
{
    return Trip.Return();
}

void CSceneCamera::EndTrip()
{
    Trip.Stop();
    Scene.UpdateCameraMatrix();
}

void CSceneCamera::UpdateTrip(float dt)
{
    if (Trip.IsMoving())
    {
        Trip.Update(dt);
        Scene.UpdateCameraMatrix();
    }
}
