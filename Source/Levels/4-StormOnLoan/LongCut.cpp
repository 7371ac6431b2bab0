#include "Levels/4-StormOnLoan/LongCut.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>
#include <vector>

using kvtmath::HalfTurn;
using kvtmath::Vec3;

namespace LongCut {

// ---- The boat

namespace {

constexpr float HalfBeam = 150;
constexpr float Freeboard = 75; // a point below this height is pushed up
constexpr float Gravity = 40;
constexpr float MostTiltAfloat = 0.6f; // radians
constexpr Vec3 EyeFromMiddle{0, 2000, -342};

}

void SBoatPoint::Float()
{
    constexpr float Spring = 0.025f, ShareWhenRising = 0.75f, Fastest = 500;
    if (Velocity.z > Fastest || Position.z >= Freeboard)
    {
        return;
    }
    float push = (Freeboard - Position.z) * Spring;
    if (Velocity.z < 0) // the push first stops the fall
    {
        if (Velocity.z + push <= 0)
        {
            Velocity.z += push;
            return;
        }
        Position.z += Velocity.z;
        push += Velocity.z;
        Velocity.z = 0;
    }
    Velocity.z = std::min(Velocity.z + (push > Fastest ? Fastest : ShareWhenRising * push), Fastest);
}

void SBoatPoint::Damp()
{
    if (Velocity.z < 0 && Position.z < 0)
    {
        Velocity.z *= 0.6f;
    }
}

void SBoat::Reset()
{
    constexpr int StepsToSettle = 120;
    Port = {{-HalfBeam, 0, 0}, {}};
    Starboard = {{HalfBeam, 0, 0}, {}};
    for (int i = 0; i < StepsToSettle; i++)
    {
        Step();
    }
}

void SBoat::Step()
{
    const Vec3 across = Starboard.Position - Port.Position;
    const bool floats = std::abs(std::atan2(across.z, across.x)) <= MostTiltAfloat;
    for (SBoatPoint* point : {&Port, &Starboard})
    {
        if (floats)
        {
            point->Float();
        }
        point->Velocity.z -= Gravity * StepTime;
        point->Damp();
    }

    const Vec3 right = Starboard.Position + Starboard.Velocity;
    const Vec3 middle = (Port.Position + Port.Velocity + right) / 2;
    const Vec3 half = kvtmath::Normalize(right - middle) * HalfBeam;
    Port = {middle - half, middle - half - Port.Position};
    Starboard = {middle + half, middle + half - Starboard.Position};
    Eye = middle + EyeFromMiddle;
    Roll = std::atan2(half.z, half.x);
}

// ---- The channel

namespace {

// The outline of a piece of flotsam: heights at even distances from its left end to its right one.
struct SObstacleShape
{
    float GetHeight(float x) const
    {
        if (x < LeftX || x > RightX)
        {
            return 0;
        }
        const float place = (x - LeftX) / (RightX - LeftX) * float(Heights.size() - 1);
        const size_t before = std::min(size_t(place), Heights.size() - 2);
        return std::lerp(Heights[before], Heights[before + 1], place - float(before));
    }

    float LeftX, RightX;
    std::vector<float> Heights;
};

const SObstacleShape Shapes[DebrisKinds] = {
    {-198, 186, {36, 247, 280, 244, 39}}, // tub
    {-261, 255, {122, 294, 64}},          // crate
    {-256, 213, {106, 285, 70}},          // buoy
    {-241, 240, {238, 281, 240}},         // trunk
    {-200, 204, {76, 279, 195, 62}},      // armchair
    {-234, 250, {72, 198, 263, 129}},     // dinghy
    {-221, 224, {39, 407, 396, 74}},      // sentry box
};

constexpr float Horizon = -6 * Stretch, Astern = 2048; // y where flotsam comes and goes
constexpr float DebrisZ = -600;
constexpr float FirstDensity = 0.6f, DensityStep = 0.1f, MostDensity = 2;
constexpr int FirstLanes[] = {0, Right, Left};

}

void SRiver::Reset(int kinds)
{
    *this = {};
    Kinds = kinds;
    if (Kinds == 0)
    {
        return;
    }
    for (const float y : {-2 * Stretch, -4 * Stretch, -4 * Stretch})
    {
        Spawn(y);
    }
    Density = FirstDensity;
    for (float y = -4 * Stretch - Stretch / Density; y > Horizon; y -= Stretch / Density)
    {
        Spawn(y);
    }
}

void SRiver::Spawn(float y)
{
    const bool isSet = Spawned < std::ssize(FirstLanes);
    const int lane = isSet ? FirstLanes[Spawned++] : kvt::Rand() % 3 - 1;
    Debris.push_back({kvt::Rand() % Kinds, {float(lane) * LaneWidth, y, DebrisZ}});
    if (!isSet && Density < MostDensity)
    {
        Density += DensityStep;
    }
}

void SRiver::Scroll(float way)
{
    SinceSpawn += way;
    if (Density != 0 && SinceSpawn >= Stretch / Density)
    {
        SinceSpawn -= Stretch / Density;
        Spawn(Horizon);
    }
    WallScroll = std::fmod(WallScroll + way, Stretch);
    for (SObstacle& piece : Debris)
    {
        piece.Position.y += way;
    }
    std::erase_if(Debris, [](const SObstacle& piece) { return piece.Position.y > Astern; });
}

void SRiver::Clear()
{
    StopSpawning();
    Debris.clear();
}

float SRiver::SweepHeight(const Vec3& from, const Vec3& to) const
{
    float height = 0;
    for (const SObstacle& piece : Debris)
    {
        const float y = piece.Position.y;
        if (y < to.y)
        {
            break;
        }
        if (y < from.y)
        {
            const float x = std::lerp(from.x, to.x, (from.y - y) / (from.y - to.y));
            height = std::max(height, Shapes[piece.Kind].GetHeight(x - piece.Position.x));
        }
    }
    return height;
}

// ---- The race

Race::Race(int debrisKinds)
{
    River.Reset(debrisKinds);
    Boat.Reset();
    LastPort = Boat.Port.Position;
    LastStarboard = Boat.Starboard.Position;
}

bool Race::StartLaneChange(ESide side)
{
    constexpr float Push = 27.2f;
    constexpr float InLane = 50; // who is farther than this from the nearest lane, and steers to it, stops there
    const float sign = float(side);
    const float nearest = std::round(Boat.Eye.x / LaneWidth) * LaneWidth;
    const bool isThere = (nearest - Boat.Eye.x) * sign < InLane;
    TargetX = std::clamp(isThere ? nearest + sign * LaneWidth : nearest, -LaneWidth, LaneWidth);

    (side == Left ? Boat.Starboard : Boat.Port).Velocity.x += sign * Push * (LaneChange ? 2.f : 1.f);
    LaneChange = side;
    return TargetX == sign * LaneWidth;
}

void Race::Step()
{
    constexpr float Acceleration = 0.045f; // stretches a second, each second
    constexpr float LastSpawnTime = 43;    // what comes later would not reach her
    if (Started)
    {
        Elapsed += StepTime;
        if (Elapsed > LastSpawnTime)
        {
            River.StopSpawning();
        }
        Speed = std::min(Speed + Acceleration * StepTime, TopSpeed);
        const float way = Speed * Stretch * StepTime;
        Steer();
        HullContact(way);
        River.Scroll(way);
    }
    Boat.Step();
}

void Race::Steer()
{
    constexpr float Lean = 0.75f;
    if (LaneChange == 0)
    {
        return;
    }
    if ((TargetX - Boat.Eye.x) * float(LaneChange) > 0)
    {
        (LaneChange == Left ? Boat.Port : Boat.Starboard).Velocity.z -= Lean;
        return;
    }
    LaneChange = 0;
    Boat.Port.Velocity.x = Boat.Starboard.Velocity.x = 0;
}

// Flotsam throws each side up by its height, the less the nearer to the other side it passes under the hull.
void Race::HullContact(float way)
{
    constexpr float Ribs[] = {1599, 1799, 1999}; // y
    constexpr int Gaps = 10;                     // between the points of a rib that feel
    constexpr float HeightForUnitSpeed = 7;
    float left = 0, right = 0;
    for (const float rib : Ribs)
    {
        for (int i = 0; i <= Gaps; i++)
        {
            const float across = float(i) / Gaps;
            const float height = River.SweepHeight(kvtmath::Lerp(LastPort, LastStarboard, across) + Vec3{0, rib, 0},
                                                   kvtmath::Lerp(Boat.Port.Position, Boat.Starboard.Position, across) +
                                                       Vec3{0, rib - way, 0});
            left = std::max(left, height * std::min(1.f, 2 * (1 - across)));
            right = std::max(right, height * std::min(1.f, 2 * across));
        }
    }
    if (left > 0 || right > 0)
    {
        const Vec3 hull{Boat.Eye.x, Ribs[1], 0};
        LastHit = std::ranges::min(River.GetDebris(), {}, [&](const SObstacle& piece) {
                      return std::hypot(piece.Position.x - hull.x, piece.Position.y - hull.y);
                  }).Kind;
    }
    LastPort = Boat.Port.Position;
    LastStarboard = Boat.Starboard.Position;
    Boat.Port.Velocity.z += left / HeightForUnitSpeed;
    Boat.Starboard.Velocity.z += right / HeightForUnitSpeed;
}

bool Race::HasCrashed() const
{
    constexpr float MostRoll = HalfTurn / 3, HighestEye = 200, HardestThrow = 40;
    return std::abs(Boat.Roll) > MostRoll || Boat.Eye.z > HighestEye ||
           std::max(Boat.Port.Velocity.z, Boat.Starboard.Velocity.z) > HardestThrow;
}

bool Race::TakeWin()
{
    const bool won = Elapsed > Duration;
    if (won)
    {
        Elapsed = 0;
    }
    return won;
}

void Race::Skip()
{
    Elapsed = 0;
    River.Clear();
}

}
