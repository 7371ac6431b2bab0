#include "Levels/5-FarLight/SparkWorks.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>
#include <set>

using kvt::None;
using kvtmath::Degree;
using kvtmath::Vec3;

namespace {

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

// How a crystal sits on a bracket that is at rest.
struct SSeat
{
    int Crystal, Bracket; // from 1, as in the drawing
    float Degrees;
    std::vector<SSpot> Sockets; // in the scene; of a cross: right, below, left, above
};
const SSeat Seats[] = {
    {1, 1, 0, {{-83, -72}, {-158, -144}, {-233, -72}, {-158, 0}}},
    {1, 4, 0, {{251, -151}, {178, -223}, {103, -151}, {178, -79}}},
    {1, 5, 0, {{-131, 294}, {-203, 222}, {-278, 294}, {-203, 366}}},
    {1, 7, 0, {{253, 325}, {180, 253}, {105, 325}, {180, 397}}},
    {4, 1, 0, {{-96, -72}, {-158, -134}, {-220, -72}, {-158, -10}}},
    {4, 4, 0, {{240, -151}, {178, -213}, {116, -151}, {178, -89}}},
    {4, 5, 0, {{-141, 294}, {-203, 232}, {-265, 294}, {-203, 357}}},
    {4, 7, 0, {{242, 325}, {180, 263}, {118, 325}, {180, 387}}},
    {5, 1, 0, {{-63, -72}, {-158, -167}, {-253, -72}, {-158, 23}}},
    {5, 4, 0, {{273, -151}, {178, -246}, {83, -151}, {178, -56}}},
    {5, 5, 0, {{-108, 294}, {-203, 199}, {-298, 294}, {-203, 389}}},
    {5, 7, 0, {{275, 325}, {180, 230}, {85, 325}, {180, 420}}},
    {7, 1, 0, {{-70, -72}, {-158, -160}, {-246, -72}, {-158, 16}}},
    {7, 4, 0, {{178, -151}, {178, -239}, {90, -151}, {178, -63}}},
    {7, 5, 0, {{-115, 294}, {-203, 206}, {-291, 294}, {-203, 382}}},
    {7, 7, 0, {{268, 325}, {180, 235}, {92, 325}, {180, 413}}},
    {2, 2, 0, {{-113, 73}}},
    {2, 3, 90, {{-12, -36}}},
    {2, 6, 180, {{109, 70}}},
    {2, 8, 270, {{-8, 184}}},
    {3, 2, 270, {{-131, 72}}},
    {3, 3, 0, {{-10, -53}}},
    {3, 6, 90, {{126, 71}}},
    {3, 8, 180, {{-8, 203}}},
    {6, 2, 180, {{-76, 72}}},
    {6, 3, 270, {{-10, 1}}},
    {6, 6, 0, {{71, 71}}},
    {6, 8, 90, {{-10, 147}}},
    {8, 2, 90, {{-150, 72}}},
    {8, 3, 180, {{-11, -75}}},
    {8, 6, 270, {{146, 71}}},
    {8, 8, 0, {{-8, 221}}},
};

struct SHome
{
    SSpot Place;
    SSpot Arm; // to its first socket; the others follow clockwise
};
constexpr SHome Homes[SparkWorks::Count] = {
    {{390, 252}, {76, 0}},  {{316, 112}, {139, 2}},   {{327, -88}, {-1, 123}}, {{418, -53}, {62, 0}},
    {{-397, 229}, {95, 0}}, {{-330, 102}, {-178, 1}}, {{-399, -21}, {84, 0}},  {{492, 171}, {-1, -101}},
};

const SSeat* FindSeat(int crystal, int bracket)
{
    const auto seat = std::ranges::find_if(
        Seats, [&](const SSeat& one) { return one.Crystal == crystal + 1 && one.Bracket == bracket + 1; });
    return seat == std::end(Seats) ? nullptr : seat;
}

Vec3 Turned(const Vec3& arm, float angle)
{
    return kvtmath::Transform(arm, kvtmath::RotationYMatrix4x4(angle));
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
    return Homes[crystal].Place;
}

bool SparkWorks::CanMount(int crystal, int bracket) const
{
    return FindSeat(crystal, bracket) && std::ranges::count(Crystals, bracket, &SCrystal::Bracket) == 0;
}

void SparkWorks::Mount(int crystal, int bracket, const Vec3& centre)
{
    Crystals[crystal] = {bracket, centre, Brackets[bracket].Angle};
    if (crystal == Carrier)
    {
        Route.PutOn(GetOrder(crystal));
    }
}

// The spark is offered after each crystal has turned, so a near miss in one round may be a catch in the next.
bool SparkWorks::Step(float dt)
{
    for (int i = 0; i < Count; i++)
    {
        StepBracket(i, dt);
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
        const bool swings = motion.Back > 0;
        bracket = {.From = swings ? target : 0, .Back = swings && !bracket.Back};
    }
    bracket.Angle = std::lerp(bracket.From, target, bracket.Phase) * Degree;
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
        for (int socket = 0; socket < std::ssize(FindSeat(crystal, Crystals[crystal].Bracket)->Sockets); socket++)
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

bool SparkWorks::IsFull() const
{
    return std::ranges::count(Crystals, None, &SCrystal::Bracket) == 0;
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
    return FindSeat(crystal, Crystals[crystal].Bracket)->Degrees * Degree;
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
    const Vec3 atRest = FindSeat(crystal, mounted.Bracket)->Sockets[socket];
    return mounted.Centre + Turned(atRest - mounted.Centre, Eased(mounted.Turn));
}

Vec3 SparkWorks::GetSparkPlace() const
{
    return GetSocket(Carrier, Socket);
}

Vec3 SparkWorks::GetSparkArm() const
{
    return Turned(Homes[Carrier].Arm, float(Socket) * -90 * Degree);
}
