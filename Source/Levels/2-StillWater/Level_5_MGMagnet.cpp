/*
 * Lets a magnet draw up pieces of scrap, hold them in a clump and drop them again. Attach sends a
 * piece on its way and stores its offset from the magnet, by which SetPosition then carries it
 * along and Render draws it. The piece's own Update ends each flight, so a rising piece turns
 * Stuck only if it is updated too.
 */
#include "Levels/2-StillWater/Level_5_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Core/Random.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

constexpr Vec3 Hook{0, 0, -80};                       // from the magnet to the middle of its pull
constexpr float CatchRadius = 100, CatchFlatness = 3; // it pulls within an ellipse, a third as high as wide,
constexpr float CatchDepth = 130;                     // and whatever it has been lowered into, up to its arch
constexpr float ClumpLength = 109, ClumpWidth = 39, ClumpAngle = 2.234f; // where things stick; radians
constexpr float FlightSpeed = 1200;                                      // units a second
constexpr float DwellTime = 0.1f;                                        // seconds
constexpr int JunkSounds = 5;

float RandomWithin(float length)
{
    // The sign picks the half, so length is the whole extent: 109 gives at most 54.5 to either
    // side.
    const float side = kvt::Rand() % 2 ? 0.5f : -0.5f;
    return side * length * kvt::RandomUnit();
}

}

// ---- A piece of scrap

void CLevel_5_MG::SItem::StartFlight(const Vec3& target, EState flying)
{
    Way.StartSpeed(GetPositionXZ(), target, FlightSpeed);
    State = flying;
    DwellLeft = 0;
}

void CLevel_5_MG::SItem::ReturnHome()
{
    if (State != EState::Resting)
    {
        // One that is already falling starts anew from where it is. Without an Object there is no
        // saved place, and the origin is the goal.
        StartFlight(Object ? Object->GetSavePos() : Vec3{}, EState::Falling);
    }
}

bool CLevel_5_MG::SItem::Update(float dt, bool pulled)
{
    if (State == EState::Rising || State == EState::Falling)
    {
        if (Way.Step(dt))
        {
            State = State == EState::Rising ? EState::Stuck : EState::Resting;
        }
        SetPosition3D(Way.Place());
        return false;
    }
    if (State == EState::Stuck || !pulled)
    {
        DwellLeft = 0;
        return false;
    }
    // Zero means that no wait has begun. With steps of 0.04 the calls leave 0.1, 0.06, 0.02 and
    // -0.02, and the fourth answers true. A single step without pull starts the wait over.
    DwellLeft = DwellLeft == 0 ? DwellTime : DwellLeft - dt;
    return DwellLeft <= 0;
}

void CLevel_5_MG::SItem::Swell(float phase)
{
    // Up and down again as phase runs from 0 to 1: at 0.25 the glow is 0.5 and the size 1.25, at
    // the middle 1 and 1.5.
    const float swell = std::min(phase, 1 - phase);
    Glow = 2 * swell;
    ScaleAll(1 + swell, Object);
}

void CLevel_5_MG::SItem::Render() const
{
    SPiece::Render();
    for (int pass = 0; pass < 3 && Object && Glow != 0; pass++)
    {
        Object->RenderAsOverlay(Glow);
    }
}

// ---- The magnet

void CLevel_5_MG::SMagnet::SetPosition(const Vec3& place)
{
    SetPosition3D(place);
    for (const auto& [item, offset] : Attachments)
    {
        if (item->State == SItem::EState::Stuck)
        {
            item->SetPosition3D(place + offset);
        }
        else if (item->State == SItem::EState::Rising)
        {
            // The goal has moved with the magnet, so the flight is aimed again from where the
            // piece is now. Falling pieces are left alone, though they may still be listed.
            item->StartFlight(place + offset, SItem::EState::Rising);
        }
    }
}

void CLevel_5_MG::SMagnet::Attach(SItem& item)
{
    const Vec3 spot{RandomWithin(ClumpLength), 0, RandomWithin(ClumpWidth)};
    const Vec3 offset = kvtmath::Transform(spot, kvtmath::RotationYMatrix4x4(ClumpAngle));
    item.StartFlight(GetPositionXZ() + offset, SItem::EState::Rising);
    Attachments.push_back({&item, offset});
    PlaySound(&item == Knocker ? L"B5MG_Primagnichivaetsya"
                               : kvt::Format(L"B5MG_Primagnichivaetsya_hlam_%i", kvt::Rand() % JunkSounds + 1).c_str());
}

bool CLevel_5_MG::SMagnet::IsInCatchArea(const Vec3& point) const
{
    const Vec3 hook = GetPositionXZ() + Hook;
    // Between the hook and 130 above it way.z is 0, and only the 100 to each side count. Beyond,
    // the height counts threefold: 30 below the hook and 40 aside gives about 98 and is caught, 50
    // aside gives about 103 and is not.
    const Vec3 way = Vec3{hook.x, 0, std::clamp(point.z, hook.z, hook.z + CatchDepth)} - point;
    return kvtmath::Distance2D({way.x, 0, way.z * CatchFlatness}, {}) < CatchRadius;
}

void CLevel_5_MG::SMagnet::Render() const
{
    SPiece::Render();
    if (Knocker->State == SItem::EState::Stuck)
    {
        Nails.SetPosition3D(GetPositionXZ());
        Nails.Render();
    }
    for (const SAttachment& one : Attachments)
    {
        if (one.Item != Knocker)
        {
            one.Item->Render();
        }
    }
    if (kvt::Find(Attachments, Knocker, &SAttachment::Item)) // on top: what came up with it would hide it again
    {
        Knocker->Render();
    }
}
