#include "Helpers/source/Motion.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::Distance2D;
using kvtmath::HalfTurn;
using kvtmath::Lerp;
using kvtmath::Vec3;

float EaseCos(float t)
{
    return (1 - std::cos(HalfTurn * t)) * 0.5f;
}

Vec3 GetArcPosition(const Vec3& a, const Vec3& b, float t)
{
    const float eased = EaseCos(t);
    const float lift = 2 * eased * (1 - eased) * 0.55f * Distance2D(a, b);
    return Lerp(a, b, eased) + Vec3{lift, lift, lift};
}

void Approach(float& value, float target, float step)
{
    value = value < target ? std::min(value + step, target) : std::max(value - step, target);
}

void Timer::Start(float rate)
{
    *this = {};
    Duration = rate > 0 ? 1 / rate : 0;
    Runs = true;
}

bool Timer::Step(float dt)
{
    if (!Runs)
    {
        return false;
    }
    Elapsed += dt;
    if (Elapsed < Duration)
    {
        Progress = Elapsed / Duration;
        return false;
    }
    Progress = 1;
    Surplus = Elapsed - Duration;
    Runs = false;
    return true;
}

void Flight::Start(const Vec3& from, const Vec3& to, float rate, Path path, float hop)
{
    Timer::Start(rate);
    From = from;
    To = to;
    Way = path;
    Hop = hop;
}

void Flight::StartSpeed(const Vec3& from, const Vec3& to, float speed)
{
    const float distance = Distance2D(from, to);
    Start(from, to, distance > 0 ? speed / distance : 0);
}

Vec3 Flight::Place() const
{
    if (T() >= 1)
    {
        return To;
    }
    if (Way == Path::Arc)
    {
        return GetArcPosition(From, To, T());
    }
    const Vec3 way = To - From;
    Vec3 place = Lerp(From, To, Way == Path::Eased ? EaseCos(T()) : T());
    place.z += (T() - T() * T()) * std::sqrt(kvtmath::Dot(way, way)) * Hop;
    return place;
}
