#include "Levels/Parts/CameraTravel.h"

#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

namespace {

constexpr float UsualSize = 2;    // zoom, and scale of the hole
constexpr float GoingTime = 0.5f; // seconds at speed 1; the way back takes one
constexpr float HoleY = 245;      // behind the panel

// The part of the picture over which the camera may stand, in units from its middle. The panel hides the lower edge.
constexpr float Side = 512, Top = 384, Bottom = -284;
constexpr float ZoomedBottom = -270; // once zoomed, by its share

kvtmath::Vec3 WithinPicture(const kvtmath::Vec3& point)
{
    return {std::clamp(point.x, -Side, Side), 0, std::clamp(point.z, Bottom, Top)};
}

}

void CCameraTravel::Reset(kvtgame::CStaticObject3D* hole)
{
    *this = {};
    Hole = hole;
}

bool CCameraTravel::Start(const STrip& trip)
{
    if (State != Idle)
    {
        return false;
    }
    // Numbers come from scripts: a trip always arrives.
    Trip.Zoom = trip.Zoom > 0 ? trip.Zoom : UsualSize;
    Trip.Hole = trip.Hole > 0 ? trip.Hole : UsualSize;
    Trip.Speed = trip.Speed > 0 ? trip.Speed : 1;
    Away = WithinPicture(trip.Point);
    State = Going;
    Progress = 0;
    TakePlace(0);
    return true;
}

bool CCameraTravel::Jump(const STrip& trip)
{
    if (State == Going)
    {
        return false;
    }
    State = Idle;
    Start(trip);
    TakePlace(1);
    Trip.Speed *= 2;
    State = Holding;
    return true;
}

bool CCameraTravel::Return()
{
    if (State != Holding)
    {
        return false;
    }
    State = Returning;
    Progress = 0;
    Away = Offset;
    return true;
}

void CCameraTravel::MoveTo(const kvtmath::Vec3& point)
{
    if (State == Holding)
    {
        Away = WithinPicture(point);
        TakePlace(1);
    }
}

void CCameraTravel::Stop()
{
    State = Idle;
    TakePlace(0);
}

void CCameraTravel::Update(float dt)
{
    if (!IsMoving())
    {
        return;
    }
    const float small = Trip.Zoom < UsualSize ? UsualSize / Trip.Zoom : 1; // a small zoom takes less time
    Progress += dt * Trip.Speed * small / (State == Going ? GoingTime : 1);
    const bool arrived = Progress >= 1;
    const float way = std::min(Progress, 1.f);
    TakePlace(State == Going ? way : 1 - way);
    if (arrived)
    {
        State = State == Going ? Holding : Idle;
    }
}

// Nothing beyond the edges of the picture may show, so the camera stops short of points near them. The hole moves there
// instead.
void CCameraTravel::TakePlace(float nearness)
{
    Nearness = nearness;
    const float zoom = GetZoom();
    const float room = std::max(0.f, 1 - 1 / zoom);
    const kvtmath::Vec3 wanted = Away * nearness;
    Offset = {std::clamp(wanted.x, -Side * room, Side * room), 0,
              std::clamp(wanted.z, ZoomedBottom * room, Top * room)};
    if (State != Returning)
    {
        HolePos = (wanted - Offset) * zoom;
        HolePos.y = HoleY;
    }
}

void CCameraTravel::RenderHole() const
{
    if (State == Idle || !Hole)
    {
        return;
    }
    const float scale = UsualSize + (Trip.Hole - UsualSize) * Nearness;
    Hole->SetAlpha(Nearness);
    Hole->SetScale({scale, 1, scale});
    Hole->SetPosition3D(HolePos);
    Hole->Render();
}
