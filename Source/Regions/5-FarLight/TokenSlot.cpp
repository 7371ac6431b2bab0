#include "Regions/5-FarLight/TokenSlot.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

float Along(const Vec3& vector, const Vec3& way)
{
    return vector.x * way.x + vector.z * way.z;
}

Vec3 FindNearest(const Vec3& point, const Vec3& from, const Vec3& to)
{
    const Vec3 way = to - from;
    const float length = Along(way, way);
    return length > 0 ? from + way * std::clamp(Along(point - from, way) / length, 0.f, 1.f) : from;
}

}

TokenSlot::TokenSlot(std::vector<Vec3> nodes, std::string_view ways, int start)
    : Nodes(std::move(nodes)), Ways(ways), Place(Nodes[start]), Node(start)
{}

Vec3 TokenSlot::GetWayTo(int neighbour) const
{
    const char way = Ways[std::min(Node, neighbour)];
    const Vec3 onwards{float((way == 'R') - (way == 'L')), 0, float((way == 'U') - (way == 'D'))};
    return neighbour > Node ? onwards : -onwards;
}

void TokenSlot::ChooseWay(const Vec3& pull)
{
    const float back = Node > 0 ? Along(pull, GetWayTo(Node - 1)) : 0;
    const float on = Node < std::ssize(Ways) ? Along(pull, GetWayTo(Node + 1)) : 0;
    if (back > 0 || on > 0)
    {
        Target = on > back ? Node + 1 : Node - 1;
        Jammed = on == back;
    }
}

TokenSlot::SPiece TokenSlot::GetPiece() const
{
    const Vec3 way = GetWayTo(*Target);
    return {way, Along(Nodes[*Target] - Nodes[Node], way), Along(Place - Nodes[Node], way)};
}

// How far along the piece it gets before it touches another token.
float TokenSlot::Reach(const SPiece& piece, float to, std::span<const Vec3> others) const
{
    for (const Vec3& other : others)
    {
        const float along = Along(other - Nodes[Node], piece.Way);
        const float across = kvtmath::Distance2D(other, Nodes[Node] + piece.Way * along);
        if (across < Width)
        {
            const float gap = std::sqrt(Width * Width - across * across);
            to = piece.Come < along ? std::min(to, along - gap) : std::max(to, along + gap);
        }
    }
    return to;
}

// A quick hand cuts corners. Whoever points at the slot means that place, however the pull there is turned.
void TokenSlot::Pull(const Vec3& wanted, std::span<const Vec3> others)
{
    for (const Vec3& place : FindWay(wanted))
    {
        while (PullAlong(place, others))
        {}
        if (Place != place)
        {
            return;
        }
    }
}

// By all nodes on the way to the place in the slot at which the hand points; else just the hand's.
std::vector<Vec3> TokenSlot::FindWay(const Vec3& wanted) const
{
    float nearest = Width / 2;
    std::optional<int> piece; // from that node to the next
    Vec3 end = wanted;
    for (int i = 0; i < std::ssize(Ways); i++)
    {
        const Vec3 place = FindNearest(wanted, Nodes[i], Nodes[i + 1]);
        if (const float away = kvtmath::Distance2D(place, wanted); away < nearest)
        {
            nearest = away;
            piece = i;
            end = place;
        }
    }
    std::vector<Vec3> way;
    const auto [before, after] = std::minmax({Node, Target.value_or(Node)});
    for (int i = after; piece && i <= *piece; i++)
    {
        way.push_back(Nodes[i]);
    }
    for (int i = before; piece && i > *piece; i--)
    {
        way.push_back(Nodes[i]);
    }
    way.push_back(end);
    return way;
}

// Each piece brings it nearer, so this ends.
bool TokenSlot::PullAlong(const Vec3& wanted, std::span<const Vec3> others)
{
    if (!Target)
    {
        ChooseWay(wanted - Place);
    }
    if (!Target || Jammed)
    {
        return false;
    }
    const SPiece piece = GetPiece();
    const float come = Reach(piece, Along(wanted - Nodes[Node], piece.Way), others);
    if (come > 0 && come < piece.Length)
    {
        Place = Nodes[Node] + piece.Way * come;
        return false;
    }
    const Vec3 before = Place;
    if (come > 0 && piece.Length > 0)
    {
        Node = *Target;
    }
    Place = Nodes[Node];
    Target.reset();
    return Place != before;
}

void TokenSlot::Settle(std::span<const Vec3> others)
{
    if (Target)
    {
        const SPiece piece = GetPiece();
        if (piece.Come > piece.Length / 2 && Reach(piece, piece.Length, others) >= piece.Length)
        {
            Node = *Target;
        }
    }
    Place = Nodes[Node];
    Target.reset();
    Jammed = false;
}
