#include "Levels/2-StillWater/MothFlight.h"

#include "Tavo/Core/Random.h"

#include <algorithm>

using kvt::RandomUnit;
using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

constexpr float SkyLeft = -512, SkyRight = 512, SkyTop = 384;
constexpr float SkyBottom = -140; // what is lower, no net can reach
constexpr float CalmPhase = 0.4f; // from here on, a moth that flees can be startled again
constexpr float HomePull = 40, Flutter = 100, Rebound = 300;
constexpr float LongestHover = 50;

float RandomBetween(float least, float most)
{
    return least + (most - least) * RandomUnit();
}

// A flight that would leave the sky turns back from where it begins.
float KeepWithin(float to, float from, float low, float high)
{
    if (to >= high)
    {
        to = from - Rebound * RandomUnit();
    }
    return to <= low ? from + Rebound * RandomUnit() : to;
}

}

Vec3 MothFlight::PickHome()
{
    const float x = RandomBetween(SkyLeft, SkyRight);
    return {x, 0, RandomBetween(0, SkyTop)};
}

void MothFlight::Update(float dt, const Vec3& danger, float fearRadius)
{
    if (!Fleeing && Distance2D(Position, danger) < fearRadius)
    {
        Flee(danger);
    }
    Phase += Speed * dt;
    if (Phase >= 1)
    {
        return Wander();
    }
    Fleeing = Fleeing && Phase <= CalmPhase;
    Position = kvtmath::Lerp(From, To, Phase);
}

// The goal is measured from the middle of the scene, not from the moth: so it never gets far from the torch.
void MothFlight::Flee(const Vec3& danger)
{
    Phase = 0;
    Fleeing = true;
    From = Position;
    To = kvtmath::Normalize(Position - danger) * RandomBetween(150, 400);
    To.z = std::max(To.z, SkyBottom);
    Speed = RandomBetween(2, 4);
}

void MothFlight::Wander()
{
    Position = From = To;
    const Vec3 flutter{RandomUnit() - 0.5f, 0, RandomUnit() - 0.5f};
    To += kvtmath::Normalize(Home - From) * HomePull + flutter * Flutter;
    To.x = KeepWithin(To.x, From.x, SkyLeft, SkyRight);
    To.z = KeepWithin(To.z, From.z, SkyBottom, SkyTop);
    Phase = 0;
    Fleeing = false;
    Speed = RandomBetween(1, 4);
    UpdateDirection();
}

void MothFlight::UpdateDirection()
{
    const Vec3 way = To - From;
    if (Distance2D(From, To) <= LongestHover)
    {
        Direction = Hovering;
    }
    else if (way.z < way.x)
    {
        Direction = way.x > 0 ? Right : Down;
    }
    else
    {
        Direction = way.z > 0 ? Up : Left;
    }
}
