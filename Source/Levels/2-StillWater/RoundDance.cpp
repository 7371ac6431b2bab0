/*
 * Places figurines in a ring and links their hands where they meet. A figurine is unlinked when it
 * is taken up, then placed, refused or sent home; Step plays the shake, the flight and the
 * lowering, and links it only when all three are done. Links are kept in pairs: if one figurine's
 * leading hand holds another, that one's following hand holds the first. Settling marks the time
 * from letting go to the end of this.
 */
#include "Levels/2-StillWater/RoundDance.h"

#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

constexpr Vec3 Centre{0, 0, 65};
// The studs, counter-clockwise. A figurine has hand B on the one of its number, and hand A on the one before.
constexpr Vec3 Ring[RoundDance::Count] = {
    {-66.122f, 0, 248.446f},  {-174.828f, 0, 150.949f}, {-191.629f, 0, 31.508f},
    {-154.026f, 0, -53.464f}, {2.432f, 0, -129.047f},   {148.457f, 0, -60.141f},
    {193.319f, 0, 86.365f},   {150.856f, 0, 188.181f},  {66.824f, 0, 248.129f},
};

constexpr float DropReach = 70, HandReach = 7;
constexpr float MoveSpeed = 1500, LiftRate = 5; // in a second
constexpr float FloorRadius = 265;
constexpr float RefusalRate = 3, ShakeLean = 0.2f, Shakes = 2; // in a second, radians, and how often

}

float RoundDance::SFigurine::GetLean() const
{
    const float t = Refusal.Running() ? Refusal.T() : 0;
    // Two full swings that die away: the lean is about 0.175 at an eighth of the time and 0 at the
    // end.
    return ShakeLean * (1 - t) * std::sin(t * Shakes * 2 * kvtmath::HalfTurn);
}

void RoundDance::InitFigurine(int figurine, const Vec3& solved, const Vec3& home)
{
    SFigurine& one = Figurines[figurine] = {};
    one.Position = one.Home = home;
    one.SolvedPos = solved;
    // Kept as offsets, so that the hands move with the figurine. For figurine 0 the stud before is
    // number 8.
    one.HandA = Ring[(figurine + Count - 1) % Count] - solved;
    one.HandB = Ring[figurine] - solved;
}

void RoundDance::UnlinkFigurine(int figurine)
{
    SFigurine& one = Figurines[figurine];
    for (const bool leading : {true, false})
    {
        if (const int other = std::exchange(one.LinkOf(leading), Nobody); other != Nobody)
        {
            // The other end must be freed too, or the neighbour would still count as held and the
            // ring could seem closed.
            Figurines[other].LinkOf(!leading) = Nobody;
        }
    }
    one.Raised = true;
    one.Flipped = one.Settling = false;
    // It may be taken up in mid-flight or while it shakes; both end here.
    one.Move = {};
    one.Refusal = {};
}

void RoundDance::PlaceFigurine(int figurine, const Vec3& drop)
{
    SFigurine& one = Figurines[figurine];
    // There the middle between its hands is mirrored through the centre.
    const Vec3 across = Centre + Centre - one.SolvedPos - one.HandA - one.HandB;
    // The two goals are far apart, so a drop cannot be near both. For figurine 0 the middle of the
    // hands is near (0, 248) and its mirror image near (0, -118), some 367 away.
    one.Flipped = kvtmath::Distance2D(drop, across) < DropReach;
    one.Placed = one.Flipped || kvtmath::Distance2D(drop, one.SolvedPos) < DropReach;
    // A miss on the floor is refused with a shake, one farther out goes straight home. So 200 from
    // the centre shakes, 300 does not.
    if (!one.Placed && kvtmath::Distance2D(drop, Centre) < FloorRadius)
    {
        return Refuse(figurine);
    }
    StartMove(figurine, one.Flipped ? across : one.Placed ? one.SolvedPos : one.Home);
}

bool RoundDance::SendAllHome()
{
    // Asked before the loop, which clears Placed.
    const bool any = std::ranges::any_of(Figurines, &SFigurine::Placed);
    for (int i = 0; i < Count; i++)
    {
        SendHome(i);
    }
    return any;
}

void RoundDance::SendAllToTheirPlaces()
{
    for (int i = 0; i < Count; i++)
    {
        // Old links must go first, since the figurines may sit in other places with other
        // neighbours.
        UnlinkFigurine(i);
        PlaceFigurine(i, Figurines[i].SolvedPos);
    }
}

void RoundDance::SendHome(int figurine)
{
    UnlinkFigurine(figurine);
    Figurines[figurine].Placed = false;
    StartMove(figurine, Figurines[figurine].Home);
}

void RoundDance::Refuse(int figurine)
{
    // This also undoes a link that the first hand may have made just before the second hand was
    // refused. It leaves the figurine raised, hence the next lines.
    UnlinkFigurine(figurine);
    SFigurine& one = Figurines[figurine];
    one.Placed = one.Raised = false;
    one.Settling = true;
    one.Refusal.Start(RefusalRate);
}

void RoundDance::StartMove(int figurine, const Vec3& target)
{
    SFigurine& one = Figurines[figurine];
    one.Raised = false;
    one.Settling = true;
    // Without a distance there is no flight, and no arrival is counted. Step still links the
    // figurine, because Settling is set.
    if (kvtmath::Distance2D(one.Position, target) > 0)
    {
        one.Move.StartSpeed(one.Position, target, MoveSpeed);
    }
}

int RoundDance::Step(float dt)
{
    int arrived = 0;
    for (int i = 0; i < Count; i++)
    {
        SFigurine& one = Figurines[i];
        if (one.Refusal.Running() && one.Refusal.Step(dt))
        {
            // The shake is over, so the way home begins, in this same step.
            StartMove(i, one.Home);
        }
        if (one.Move.Running())
        {
            // Arrivals at home count as well as those in the ring.
            arrived += one.Move.Step(dt);
            one.Position = one.Move.Place();
        }
        Approach(one.Lift, one.Raised ? 1 : 0, LiftRate * dt);
        if (one.Settling && !one.Refusal.Running() && !one.Move.Running() && one.Lift == 0)
        {
            // Cleared before linking: LinkFigurine may refuse, which sets it again, and clearing
            // it afterwards would lose that.
            one.Settling = false;
            LinkFigurine(i);
        }
    }
    return arrived;
}

// A leading hand takes a following one. Of two of a kind, or three on one stud, the newcomer refuses.
void RoundDance::LinkFigurine(int figurine)
{
    SFigurine& one = Figurines[figurine];
    if (!one.Placed)
    {
        return;
    }
    for (const bool leading : {false, true})
    {
        const Vec3 hand = one.Position + one.GetHand(leading);
        // The same kind of hand is looked for first. A stud that already has a pair has one of
        // each kind, so a third is turned away here as well.
        if (FindHandAt(hand, leading, figurine) != Nobody)
        {
            return Refuse(figurine);
        }
        if (const int other = FindHandAt(hand, !leading, figurine); other != Nobody)
        {
            one.LinkOf(leading) = other;
            Figurines[other].LinkOf(!leading) = figurine;
        }
    }
}

// Only of those that rest: one that is passing, or about to arrive, looks for itself when it is down.
int RoundDance::FindHandAt(const Vec3& place, bool leading, int except) const
{
    for (int i = 0; i < Count; i++)
    {
        const SFigurine& other = Figurines[i];
        if (i != except && other.Placed && other.Rests() &&
            kvtmath::Distance2D(other.Position + other.GetHand(leading), place) < HandReach)
        {
            return i;
        }
    }
    return Nobody;
}

bool RoundDance::IsMoving() const
{
    // A figurine held in the air does not count, as Settling is off until it is let go.
    return std::ranges::any_of(Figurines, &SFigurine::Settling);
}

bool RoundDance::IsSolved() const
{
    // No positions are compared, nor who holds whom: it is enough that no hand is free.
    return std::ranges::all_of(Figurines,
                               [](const SFigurine& one) { return one.LinkA != Nobody && one.LinkB != Nobody; });
}
