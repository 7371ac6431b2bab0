/*
 * Keeps three flocks of moths, decides in each step where each living moth belongs, and answers
 * which of them a net or the sock would catch. Gather must come first, as the list is empty before
 * it. Caught moths stay in the list with Alive off: the counts rely on that, and LetFly can bring
 * them back. Update first sets a moth's goal and then lets it fly, with the net as the danger.
 */
#include "Levels/2-StillWater/MothSwarm.h"

#include "Tavo/Core/Random.h"

#include <algorithm>
#include <cmath>

using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

constexpr float CatchRadius = 55;
constexpr Vec3 YardCorner{-230, 0, 20}, YardSize{460, 0, 190};
constexpr Vec3 Sock{-154, 0, 280}, SockRim{-164, 0, 330};
constexpr float SockShyness = 130; // a net that is nearer sends them in
constexpr float AtTheRim = 12;

constexpr Vec3 WoolSeats[]{{-208, 0, 308}, {-112, 0, 312}, {-200, 0, 258}, {-78, 0, 262}, {-144, 0, 210}};
constexpr Vec3 SongSeats[]{{-388, 0, -150}, {-366, 0, -206}, {-304, 0, -214}, {-236, 0, -208}, {-226, 0, -156}};
static_assert(std::size(WoolSeats) == MothSwarm::FlockSize && std::size(SongSeats) == MothSwarm::FlockSize);

bool IsInReach(const MothSwarm::SMoth& moth, const Vec3& net)
{
    // Alive is not asked here; the callers do that.
    return !moth.IsPerched() && Distance2D(moth.GetPosition(), net) < CatchRadius;
}

}

bool MothSwarm::SMoth::CanBeSeen() const
{
    // On its way into the sock it is still seen, until it is within 12 of the rim.
    return Alive && !(InSock && Distance2D(GetPosition(), SockRim) < AtTheRim);
}

void MothSwarm::Gather()
{
    Moths.clear();
    SeatsForgotten = false;
    for (int i = 0; i < Count; i++)
    {
        const Vec3 yard = YardCorner + Vec3{YardSize.x * kvt::RandomUnit(), 0, YardSize.z * kvt::RandomUnit()};
        const auto flock = EFlock(i / FlockSize);
        // Moth 7, for example, is of flock 1 and gets seat 2, that is WoolSeats[2]. A moth of the
        // light gets a random place in the sky, where it starts but never sits.
        const Vec3 places[FlockCount]{MothFlight::PickHome(), WoolSeats[i % FlockSize], SongSeats[i % FlockSize]};
        const float scale = std::lerp(0.4f, flock == OfLight ? 0.6f : 0.48f, kvt::RandomUnit());
        Moths.push_back({MothFlight(places[flock]), yard, places[flock], flock, scale});
    }
}

void MothSwarm::LetFly()
{
    SeatsForgotten = false;
    for (SMoth& moth : Moths)
    {
        moth.Alive = true;
    }
}

void MothSwarm::Clear()
{
    for (SMoth& moth : Moths)
    {
        moth.Alive = false;
    }
}

void MothSwarm::Update(float dt, const SNight& night)
{
    for (SMoth& moth : Moths)
    {
        if (moth.Alive)
        {
            SendHome(moth, night);
            moth.Update(dt, night.Net, night.FearRadius);
        }
    }
}

void MothSwarm::SendHome(SMoth& moth, const SNight& night) const
{
    // The wool holds its flock whatever the gull does; the song holds the other only while the
    // gull sleeps. Forgotten seats hold nobody.
    const bool sits = !SeatsForgotten && (moth.Flock == OfWool || (moth.Flock == OfSong && !night.GullAwake));
    // Set anew in each step: once the net is 130 or more from the sock, they come out to their
    // seats again.
    moth.InSock = sits && moth.Flock == OfWool && Distance2D(night.Net, Sock) < SockShyness;
    if (sits)
    {
        moth.Perch(moth.InSock ? SockRim : moth.Seat);
    }
    else
    {
        // A luring net is itself the home they flutter about.
        moth.MoveHome(night.NetLures ? night.Net : moth.Yard);
    }
}

template <class Test> int MothSwarm::Catch(Test isCaught)
{
    int caught = 0;
    for (SMoth& moth : Moths)
    {
        // Without asking for Alive, a moth would be counted twice: InSock stays set on a caught
        // one, as Update passes it over.
        if (moth.Alive && isCaught(moth))
        {
            moth.Alive = false;
            caught++;
        }
    }
    return caught;
}

int MothSwarm::CatchAround(const Vec3& point)
{
    return Catch([&](const SMoth& moth) { return IsInReach(moth, point); });
}

bool MothSwarm::FliesAround(const Vec3& point) const
{
    return std::ranges::any_of(Moths, [&](const SMoth& moth) { return moth.Alive && IsInReach(moth, point); });
}

int MothSwarm::CatchInSock()
{
    // Those still flying to the rim count too.
    return Catch([](const SMoth& moth) { return moth.InSock; });
}

bool MothSwarm::IsSockFull() const
{
    return std::ranges::any_of(Moths, [](const SMoth& moth) { return moth.Alive && moth.InSock; });
}

int MothSwarm::CountLeft() const
{
    return int(std::ranges::count_if(Moths, &SMoth::Alive));
}

int MothSwarm::CountLeft(EFlock flock) const
{
    return int(std::ranges::count_if(Moths, [&](const SMoth& moth) { return moth.Alive && moth.Flock == flock; }));
}

int MothSwarm::CountFlying() const
{
    return int(std::ranges::count_if(Moths, [](const SMoth& moth) { return moth.Alive && !moth.IsPerched(); }));
}

MothSwarm::EFlock MothSwarm::GetFirstLeft() const
{
    // Gather fills the list flock by flock, so the first living moth belongs to the lowest flock
    // that has any left.
    const auto first = std::ranges::find_if(Moths, &SMoth::Alive);
    return first == Moths.end() ? FlockCount : first->Flock;
}
