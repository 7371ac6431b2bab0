/*
 * Keeps four limbs on a loop of rope and decides where each may go. Try works out what a move
 * would do and changes nothing: Grip picks the points, then Judge and the rope checks look at the
 * pose that results. Put calls Try and applies the answer to Now, ZoneOf and the Broken flag of
 * the zone, then lets Rise lift the view. In all of it x grows to the right and z upwards.
 */
#include "Levels/4-StormOnLoan/TreeClimb.h"

#include "Tavo/Core/Find.h"

#include <algorithm>
#include <cmath>

using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

constexpr int TopForFeet = 33, TopForHands = 35;

struct SScrollStep
{
    int Zone; // when both boots have reached it
    float Rise;
};
// Taken strictly in this order. Rise and GoToTop go through the same list with one index, so the
// full climb adds up to 2450 either way.
constexpr SScrollStep ScrollSteps[] = {{1, 250},  {4, 250},  {7, 250},  {11, 200}, {14, 200},
                                       {22, 300}, {25, 250}, {27, 250}, {31, 250}, {33, 250}};

struct SGrip
{
    int Zone;
    size_t Point;
};
// In the order of ELimb. Point is an index into the zone's GripPoints, so it depends on the order
// in which the constructor meets the points.
constexpr SGrip TopGrips[TreeClimb::LimbCount] = {{35, 1}, {36, 0}, {34, 1}, {33, 0}};

constexpr float ZoneRadius = 30; // of the grip points that belong to it
constexpr float RopeGives = 5;
constexpr float AsGoodAsLevel = 20;

// Positive on the left of the line from a to b.
float SideOfLine(const Vec3& a, const Vec3& b, const Vec3& point)
{
    return (b.x - a.x) * (point.z - a.z) - (b.z - a.z) * (point.x - a.x);
}

bool SegmentsCross(const Vec3& a1, const Vec3& a2, const Vec3& b1, const Vec3& b2)
{
    // Each link must have its ends on both sides of the other. An end exactly on the other's line
    // gives 0 and counts as crossing.
    return SideOfLine(b1, b2, a1) * SideOfLine(b1, b2, a2) <= 0 && SideOfLine(a1, a2, b1) * SideOfLine(a1, a2, b2) <= 0;
}

// Two links that begin at one joint: the second is folded onto the first, which is as thick as a rope.
bool JoinedLinksOverlap(const Vec3& joint, const Vec3& end, const Vec3& otherEnd)
{
    constexpr float LeastAngle = 0.2f, HalfThickness = 6;
    if (end == joint || otherEnd == joint ||
        std::abs(kvtmath::SignedAngle2D(end - joint, otherEnd - joint)) >= LeastAngle)
    {
        return false;
    }
    const Vec3 along = kvtmath::Normalize(end - joint);
    // The two slanting lines below join opposite corners of a strip 12 wide about the first link.
    // With a link 100 long and the other end level with its tip, 5 aside gives side values of 1100
    // and -100, an overlap; 7 aside gives 1300 and 100, none.
    const Vec3 aside = Vec3{-along.z, 0, along.x} * HalfThickness;
    return SideOfLine(joint + aside, end - aside, otherEnd) * SideOfLine(joint - aside, end + aside, otherEnd) < 0;
}

// Two that hang on the same mitten or boot always meet there.
bool DoCross(const TreeClimb::Pose& pose, const TreeClimb::SLink& a, const TreeClimb::SLink& b)
{
    const int joint = b.Holds(a.AnchorLimb) ? a.AnchorLimb : a.FarLimb;
    if (!b.Holds(joint))
    {
        return SegmentsCross(pose[a.AnchorLimb], pose[a.FarLimb], pose[b.AnchorLimb], pose[b.FarLimb]);
    }
    const auto freeEnd = [&](const TreeClimb::SLink& link) {
        return pose[link.AnchorLimb == joint ? link.FarLimb : link.AnchorLimb];
    };
    return JoinedLinksOverlap(pose[joint], freeEnd(a), freeEnd(b));
}

bool LinksCross(const TreeClimb::Pose& pose)
{
    // Each pair is tried both ways round: JoinedLinksOverlap measures the second link against the
    // first, so swapping them can change the answer.
    return std::ranges::any_of(TreeClimb::Links, [&](const TreeClimb::SLink& a) {
        return std::ranges::any_of(TreeClimb::Links,
                                   [&](const TreeClimb::SLink& b) { return &a != &b && DoCross(pose, a, b); });
    });
}

}

TreeClimb::TreeClimb(const Pose& start, const std::array<Vec3, ZoneCount>& zones, const std::vector<Vec3>& gripPoints)
    : Start(start), Now(start)
{
    for (int i = 0; i < ZoneCount; i++)
    {
        Zones[i].Place = zones[i];
        for (const Vec3& point : gripPoints)
        {
            if (Distance2D(point, zones[i]) < ZoneRadius)
            {
                Zones[i].GripPoints.push_back({point.x, 0, point.z});
            }
        }
    }
}

TreeClimb::RopeSides TreeClimb::FindOverstretched(const Pose& pose) const
{
    RopeSides sides;
    for (size_t i = 0; i < sides.size(); i++)
    {
        // A side that is 100 long in the start pose still holds at 105 and is too short at 106.
        sides[i] = Links[i].GetLength(pose) > Links[i].GetLength(Start) + RopeGives;
    }
    return sides;
}

bool TreeClimb::IsOverstretched(const Pose& pose, int limb) const
{
    const RopeSides sides = FindOverstretched(pose);
    return std::ranges::any_of(Links, [&](const SLink& link) { return link.Holds(limb) && sides[&link - Links]; });
}

TreeClimb::SMove TreeClimb::Refuse(EFault fault, const Pose& pose) const
{
    return {EOutcome::Refused, Now, fault, fault == EFault::RopeTooShort ? FindOverstretched(pose) : RopeSides{}};
}

// The first fault found is the one reported, so the order here decides which is named when several
// apply. A moved boot is held against the lower mitten, a moved mitten against the higher boot;
// equal heights pass.
TreeClimb::EFault TreeClimb::Judge(const Pose& pose, int movedLimb) const
{
    const float z = pose[movedLimb].z;
    const bool isFoot = movedLimb >= LeftFoot;
    if (isFoot ? z > std::min(pose[LeftHand].z, pose[RightHand].z) : z < std::max(pose[LeftFoot].z, pose[RightFoot].z))
    {
        return EFault::BootAboveMitten;
    }
    if (isFoot && pose[LeftFoot].x > pose[RightFoot].x)
    {
        return EFault::BootsSwapped;
    }
    if (IsOverstretched(pose, movedLimb))
    {
        return EFault::RopeTooShort;
    }
    return LinksCross(pose) ? EFault::RopesCross : EFault::None;
}

bool TreeClimb::HasRoom(int zone, int limb) const
{
    // The limb's own place doesn't count, so it can be put back. A zone without grip points has no
    // room, which keeps Grip from picking out of an empty list.
    const auto others = std::ranges::count(ZoneOf, zone) - (ZoneOf[limb] == zone);
    return !Zones[zone].Broken && others < std::ssize(Zones[zone].GripPoints);
}

// Alone it takes the nearest point; two share the zone, each on the side where it is. Boots know their sides.
TreeClimb::Pose TreeClimb::Grip(int limb, const Vec3& at, int zone) const
{
    const std::vector<Vec3>& points = Zones[zone].GripPoints;
    Pose pose = Now;
    pose[limb] = std::ranges::min(points, {}, [&](const Vec3& point) { return Distance2D(point, at); });
    for (int other = 0; other < LimbCount; other++)
    {
        if (other != limb && ZoneOf[other] == zone)
        {
            const auto [left, right] = std::ranges::minmax(points, {}, &Vec3::x);
            const bool areBoots = std::min(limb, other) == LeftFoot;
            const bool isLeft = areBoots ? limb == LeftFoot : at.x <= Now[other].x;
            pose[limb] = isLeft ? left : right;
            pose[other] = isLeft ? right : left;
        }
    }
    return pose;
}

// Over a branch it is judged where it would hang, not where the pointer holds it.
TreeClimb::SMove TreeClimb::Try(int limb, const Vec3& at, int zone) const
{
    if (zone == kvt::None || Zones[zone].Broken)
    {
        // With no branch to hold it, the limb is refused whatever Judge says, so the fault may be
        // None.
        Pose pose = Now;
        pose[limb] = at;
        return Refuse(Judge(pose, limb), pose);
    }
    if (!HasRoom(zone, limb))
    {
        return Refuse(EFault::NoRoom, Now);
    }
    const Pose target = Grip(limb, at, zone);
    EFault fault = Judge(target, limb);
    // Grip may have shifted a limb that was already there, and Judge measured only the ropes of
    // the moved one.
    for (int other = 0; other < LimbCount; other++)
    {
        if (fault == EFault::None && ZoneOf[other] == zone && IsOverstretched(target, other))
        {
            fault = EFault::RopeTooShort;
        }
    }
    if (fault != EFault::None)
    {
        return Refuse(fault, target);
    }
    return {std::ranges::count(RottenZones, zone) ? EOutcome::Breaks : EOutcome::Holds, target};
}

TreeClimb::SMove TreeClimb::Put(int limb, const Vec3& at, int zone)
{
    const SMove move = Try(limb, at, zone);
    if (move.Outcome == EOutcome::Breaks)
    {
        Zones[zone].Broken = true;
    }
    else if (move.Outcome == EOutcome::Holds)
    {
        Now = move.Target;
        ZoneOf[limb] = zone;
    }
    if (move.Outcome != EOutcome::Refused)
    {
        Rise();
    }
    return move;
}

// Both hands, or both feet.
bool TreeClimb::Reach(int firstLimb, int zone) const
{
    // Pass LeftHand or LeftFoot, since the partner is read from the next index. With a zone at
    // height 500, both limbs must be above 480.
    return std::min(Now[firstLimb].z, Now[firstLimb + 1].z) > Zones[zone].Place.z - AsGoodAsLevel;
}

void TreeClimb::Rise()
{
    // At most one step a call, so boots that pass two thresholds at once need another move for the
    // second.
    if (ScrollIndex < std::ssize(ScrollSteps) && Reach(LeftFoot, ScrollSteps[ScrollIndex].Zone))
    {
        Height += ScrollSteps[ScrollIndex++].Rise;
    }
}

bool TreeClimb::IsAtTop() const
{
    return Reach(LeftFoot, TopForFeet) && Reach(LeftHand, TopForHands);
}

void TreeClimb::GoToTop()
{
    while (ScrollIndex < std::ssize(ScrollSteps))
    {
        Height += ScrollSteps[ScrollIndex++].Rise;
    }
    for (int limb = 0; limb < LimbCount; limb++)
    {
        const auto [zone, point] = TopGrips[limb];
        // A limb keeps its place if its zone lacks that point; nothing is judged here.
        if (point < Zones[zone].GripPoints.size())
        {
            Now[limb] = Zones[zone].GripPoints[point];
        }
    }
}
