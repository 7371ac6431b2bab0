#include "Levels/5-FarLight/SparkWorks.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>
#include <set>

using kvt::None;
using kvtmath::Degree;
using kvtmath::Vec3;

namespace {

// In other steps, such as those of many a screen, the same near misses may come again and again for ever.
constexpr float StepTime = 1 / 60.f;
constexpr float CaptureReach = 10;
constexpr int LastOrder = SparkWorks::Count - 1;

struct SSpot
{
    float X, Z;

    operator Vec3() const { return {X, 0, Z}; }
};

struct SMotion
{
    float Rate;      // phases a second
    int Order;       // in the spark's round
    float Out, Back; // degrees to which it swings, either way; one that spins has no Back
};
constexpr SMotion Motions[SparkWorks::Count] = {
    {1.2f, 5, 360, 0}, {3, 6, 65, 40},    {2.5f, 4, 40, 88}, {1, 3, 360, 0},
    {1, 7, 360, 0},    {2.5f, 2, 75, 75}, {1, 1, 360, 0},    {1.8f, 0, 85, 85},
};

// A spinning bracket takes a cross, a swinging one a single arm; crystal n is of the kind that bracket n takes.
bool Spins(int index)
{
    return Motions[index].Back == 0;
}

// Where an arm on this bracket points at rest, in degrees. A loose one points as on its own bracket.
constexpr float Directions[SparkWorks::Count] = {0, 0, 90, 0, 0, 180, 0, 270};

// With these lengths the spark goes round for one order of the crystals, and for that with the long crosses exchanged.
struct SShape
{
    SSpot Home;
    float Reach; // from its hole to its sockets
};
constexpr SShape Shapes[SparkWorks::Count] = {
    {{390, 252}, 70},  {{316, 112}, 146},  {{327, -88}, 122}, {{418, -53}, 60},
    {{-397, 232}, 98}, {{-330, 102}, 177}, {{-399, -21}, 84}, {{500, 172}, 102},
};

Vec3 Turned(const Vec3& arm, float angle)
{
    return kvtmath::Transform(arm, kvtmath::RotationYMatrix4x4(angle));
}

// From the crystal's hole to a socket, on this bracket at rest. The first socket is in the arm's direction, the others
// follow clockwise.
Vec3 GetArm(int crystal, int bracket, int socket)
{
    return Turned({Shapes[crystal].Reach, 0, 0}, (Directions[bracket] - float(socket) * 90) * Degree);
}

// Up the order, and from its end to its beginning; never that way back.
bool MayPass(int from, int to)
{
    return from == LastOrder ? to == 0 : from < to && !(from == 0 && to == LastOrder);
}

}

// ---- The route

void SparkRoute::PutOn(int order)
{
    if (!Visited.empty() && Visited.back() == order)
    {
        return;
    }
    if (std::ranges::count(Visited, order) > 0 || (!Visited.empty() && Visited.back() != order - 1))
    {
        Visited.clear();
    }
    Visited.push_back(order);
}

bool SparkRoute::PassTo(int order)
{
    constexpr int round = SparkWorks::Count + 1; // it ends where it began
    Visited.push_back(order);
    if (std::ssize(Visited) < round)
    {
        return false;
    }
    const std::set<int> between(Visited.end() - round + 1, Visited.end() - 1);
    Visited = {order};
    return std::ssize(between) == round - 2;
}

// ---- The works

Vec3 SparkWorks::GetHome(int crystal)
{
    return Shapes[crystal].Home;
}

bool SparkWorks::CanMount(int crystal, int bracket) const
{
    return Spins(crystal) == Spins(bracket) && std::ranges::count(Crystals, bracket, &SCrystal::Bracket) == 0;
}

void SparkWorks::Mount(int crystal, int bracket, const Vec3& centre)
{
    Crystals[crystal] = {bracket, centre, Brackets[bracket].Angle};
    if (crystal == Carrier)
    {
        Route.PutOn(GetOrder(crystal));
    }
}

bool SparkWorks::Step(float dt)
{
    Owed += dt;
    while (Owed >= StepTime)
    {
        Owed -= StepTime;
        if (StepOnce())
        {
            return true;
        }
    }
    return false;
}

// The spark is offered after each crystal has turned, so a near miss in one round may be a catch in the next.
bool SparkWorks::StepOnce()
{
    for (int i = 0; i < Count; i++)
    {
        StepBracket(i, StepTime);
    }
    for (SCrystal& crystal : Crystals)
    {
        if (crystal.Bracket == None)
        {
            continue;
        }
        crystal.Turn = Brackets[crystal.Bracket].Angle;
        if (IsMounted(Carrier) && HandSparkOn())
        {
            return Route.PassTo(GetOrder(Carrier));
        }
    }
    return false;
}

void SparkWorks::StepBracket(int index, float dt)
{
    const SMotion& motion = Motions[index];
    SBracket& bracket = Brackets[index];
    const float target = bracket.Back ? -motion.Back : motion.Out;
    bracket.Phase += motion.Rate * dt;
    if (bracket.Phase >= 1)
    {
        const bool swings = !Spins(index);
        bracket = {.From = swings ? target : 0, .Back = swings && !bracket.Back};
    }
    bracket.Angle = std::lerp(bracket.From, target, bracket.Phase) * Degree;
}

SparkWorks SparkWorks::GetShown() const
{
    SparkWorks shown = *this;
    for (int i = 0; i < Count; i++)
    {
        shown.StepBracket(i, Owed);
    }
    for (SCrystal& crystal : shown.Crystals)
    {
        crystal.Turn = crystal.Bracket == None ? 0 : shown.Brackets[crystal.Bracket].Angle;
    }
    return shown;
}

bool SparkWorks::HandSparkOn()
{
    const Vec3 spark = GetSparkPlace();
    for (int crystal = 0; crystal < Count; crystal++)
    {
        if (!IsMounted(crystal) || !MayPass(GetOrder(Carrier), GetOrder(crystal)))
        {
            continue;
        }
        for (int socket = 0; socket < (Spins(crystal) ? 4 : 1); socket++)
        {
            if (kvtmath::Distance2D(GetSocket(crystal, socket), spark) < CaptureReach)
            {
                Carrier = crystal;
                Socket = socket;
                return true;
            }
        }
    }
    return false;
}

bool SparkWorks::IsSolved() const
{
    int own = 0;
    return std::ranges::all_of(Crystals, [&](const SCrystal& crystal) { return crystal.Bracket == own++; });
}

float SparkWorks::Eased(float angle) const
{
    return std::remainder(angle, 360 * Degree) * (1 - Settled);
}

float SparkWorks::GetBracketAngle(int bracket) const
{
    return Eased(Brackets[bracket].Angle);
}

float SparkWorks::GetRestAngle(int crystal) const
{
    return (Directions[Crystals[crystal].Bracket] - Directions[crystal]) * Degree;
}

float SparkWorks::GetCrystalAngle(int crystal) const
{
    return GetRestAngle(crystal) + Eased(Crystals[crystal].Turn);
}

int SparkWorks::GetOrder(int crystal) const
{
    return Motions[Crystals[crystal].Bracket].Order;
}

Vec3 SparkWorks::GetSocket(int crystal, int socket) const
{
    const SCrystal& mounted = Crystals[crystal];
    return mounted.Centre + Turned(GetArm(crystal, mounted.Bracket, socket), Eased(mounted.Turn));
}

Vec3 SparkWorks::GetSparkPlace() const
{
    return GetSocket(Carrier, Socket);
}

Vec3 SparkWorks::GetSparkArm() const
{
    return GetArm(Carrier, Carrier, Socket);
}
