#include "Levels/2-StillWater/WheelGrip.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>
#include <utility>

using kvtmath::Vec3;

namespace {

constexpr float HubRadius = 20;   // units: who takes it there can only pull
constexpr float Reach = 90;       // and whoever goes so far from it has pulled
constexpr float SurelyAside = 12; // a hand that pulls straight does not swerve so much

}

WheelGrip::WheelGrip(bool alongX, const Vec3& hub, const Vec3& at, float whole)
    : AlongX(alongX), Hub(hub), Taken(at), Whole(whole),
      Way(kvtmath::Distance2D(hub, at) > HubRadius ? EWay::Unknown : EWay::Pulled)
{
    Drag.Begin(hub, at);
}

float WheelGrip::Follow(const Vec3& at)
{
    Turn += Drag.Delta(Hub, at);
    const Vec3 way = at - Taken;
    const float along = AlongX ? way.x : way.z;
    if (Way == EWay::Unknown)
    {
        FindOut(at, along, AlongX ? way.z : way.x);
    }
    const float all = Way == EWay::Turned ? Whole * Turn / kvtmath::FullTurn : along;
    return all - std::exchange(Given, all);
}

void WheelGrip::FindOut(const Vec3& at, float along, float across)
{
    if (kvtmath::Distance2D(Hub, at) > Reach)
    {
        Way = EWay::Pulled;
    }
    else if (std::abs(across) > std::max(SurelyAside, std::abs(along) / 2))
    {
        Way = EWay::Turned;
    }
}
