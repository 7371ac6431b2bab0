#include "Regions/5-FarLight/TokenSlot.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

float Along(const Vec3& vector, const Vec3& way)
{
    return vector.x * way.x + vector.z * way.z;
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

// A quick hand is several pieces ahead of it. Each brings it nearer, so this ends.
void TokenSlot::Pull(const Vec3& wanted)
{
    while (PullAlong(wanted))
    {}
}

bool TokenSlot::PullAlong(const Vec3& wanted)
{
    if (!Target)
    {
        ChooseWay(wanted - Place);
    }
    if (!Target || Jammed)
    {
        return false;
    }
    const Vec3 way = GetWayTo(*Target);
    const float come = Along(wanted - Nodes[Node], way), length = Along(Nodes[*Target] - Nodes[Node], way);
    if (come > 0 && come < length)
    {
        Place = Nodes[Node] + way * come;
        return false;
    }
    const Vec3 before = Place;
    if (come > 0 && length > 0)
    {
        Node = *Target;
    }
    Place = Nodes[Node];
    Target.reset();
    return Place != before;
}

void TokenSlot::Settle()
{
    const auto nearest =
        std::ranges::min_element(Nodes, {}, [this](const Vec3& node) { return kvtmath::Distance2D(node, Place); });
    Node = int(nearest - Nodes.begin());
    Place = *nearest;
    Target.reset();
    Jammed = false;
}
