#include "Levels/BaseBack.h"

#include "App/Source/BaseAppSettings.h"
#include "Tavo/Gui/MouseCursor.h"

#include <algorithm>

// ---- The camera's rest state: the player's zoom and pan

void CBaseBack::ResetCamera(float vertical, bool atOnce)
{
    if (IsRegion() || CameraGlide > 0)
    {
        return;
    }
    GlideFrom = Rest.Pan;
    GlideFromScale = Rest.Scale;
    GlideTo = {0, 0, std::clamp(vertical, -1.f, 1.f) * BaseAppSettings.InterfaceOffsetY};
    CameraGlide = 1;
    if (atOnce)
    {
        UpdateCameraGlide(1);
    }
}

void CBaseBack::UpdateCameraGlide(float dt)
{
    if (CameraGlide <= 0)
    {
        return;
    }
    CameraGlide = std::max(0.f, CameraGlide - dt);
    Rest = {}; // a drag ends here
    Rest.Pan = kvtmath::Lerp(GlideTo, GlideFrom, CameraGlide);
    Rest.Scale = 1 + (GlideFromScale - 1) * CameraGlide;
    UpdateCameraMatrix();
}

// A scene that is higher than the view becomes smaller.
void CBaseBack::FitToViewHeight(float height)
{
    if (height > BaseAppSettings.ScreenHeight)
    {
        Rest = {};
        Rest.Scale = BaseAppSettings.ScreenHeight / height;
        CameraGlide = 0;
        UpdateCameraMatrix();
    }
}

void CBaseBack::GetCameraMatrix(kvtmath::Mat4& out) const
{
    out = WorldMatrix;
}

kvtmath::Vec3 CBaseBack::ScenePoint(Cursor cursor) const
{
    if (!cursor)
    {
        return {};
    }
    kvtmath::Vec3 point = kvtmath::Transform(cursor->GetPosition3D(), kvtmath::InverseMatrix4x4(WorldMatrix));
    point.y = 0;
    return point;
}

// ---- The camera's travel

bool CBaseBack::StartCameraStep()
{
    if (CameraSteps.empty())
    {
        return false;
    }
    const SCameraStep step = CameraSteps.front();
    if (kvt::EqualNoCase(step.Word, L"end"))
    {
        return StopCameraMove();
    }
    CCameraTravel::STrip trip = step.Trip;
    if (!step.ObjectName.empty() && !FindPlace(step.ObjectName, trip.Point))
    {
        return false;
    }
    if (kvt::EqualNoCase(step.Word, L"start"))
    {
        return StartCameraMove(trip);
    }
    if (kvt::EqualNoCase(step.Word, L"backward") && Travel.Jump(trip))
    {
        UpdateCameraMatrix();
        return StopCameraMove();
    }
    return false;
}

bool CBaseBack::StartCameraMove(const CCameraTravel::STrip& trip)
{
    if (!Travel.Start(trip))
    {
        return false;
    }
    UpdateCameraObjects();
    UpdateCameraMatrix();
    return true;
}

bool CBaseBack::StartCameraMoveToObject(Str name, CCameraTravel::STrip trip)
{
    return FindPlace(name, trip.Point) && StartCameraMove(trip);
}

bool CBaseBack::FindPlace(Str name, kvtmath::Vec3& place) const
{
    const SBackObject* entry = GetEntry(FindEntry(name));
    if (!entry)
    {
        return false;
    }
    place = entry->GetZonePlace();
    return true;
}

bool CBaseBack::StopCameraMove()
{
    return Travel.Return();
}

void CBaseBack::EndTravelNow()
{
    Travel.Stop();
    UpdateCameraObjects();
    UpdateCameraMatrix();
}

void CBaseBack::SetCameraOffset(const kvtmath::Vec3& point)
{
    Travel.MoveTo(point);
    UpdateCameraMatrix();
}

void CBaseBack::UpdateCameraMove(float dt, bool forced)
{
    const int mode = GetBlockingMode();
    if (!forced && mode != ModeCamera && mode != ModeTransition)
    {
        return;
    }
    if (Travel.IsMoving())
    {
        Travel.Update(dt);
        UpdateCameraObjects();
        UpdateCameraMatrix();
    }
    if (!forced && mode == ModeCamera && !Travel.IsMoving())
    {
        PopMode();
    }
}

void CBaseBack::UpdateCameraObjects()
{
    for (const int index : CameraObjects)
    {
        if (SBackObject* entry = GetEntry(index); entry && entry->Object)
        {
            entry->Object->SetAlpha(Travel.GetObjectsAlpha());
        }
    }
    if (Travel.GetState() == CCameraTravel::Idle)
    {
        CameraObjects.clear();
    }
}

void CBaseBack::UpdateTransition(float dt)
{
    if (GetBlockingMode() != ModeTransition)
    {
        return;
    }
    UpdateCameraMove(dt, false);
    if (Travel.GetState() == CCameraTravel::Idle)
    {
        PopMode();
    }
    else if (Travel.GetState() == CCameraTravel::Holding)
    {
        TransitionTimer -= dt;
        if (TransitionTimer <= 0)
        {
            StopCameraMove();
        }
    }
}
