#include "Levels/2-StillWater/ScrapHeap.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

constexpr float Reach = 64; // what is nearer than this to a thing below, lies on it

// The heap's slope as it is drawn, a little below its edge.
constexpr float Left = -490, Right = 390, SummitX = -60, SummitZ = -30, Steepness = 1.f / 1100;

}

void ScrapHeap::Put(int thing, const Vec3& place)
{
    Things.push_back({thing, place});
}

void ScrapHeap::Lift(int thing)
{
    std::erase_if(Things, [=](const SThing& one) { return one.Number == thing; });
}

bool ScrapHeap::LiesFree(int thing) const
{
    const auto it = std::ranges::find(Things, thing, &SThing::Number);
    return it != Things.end() && std::none_of(it + 1, Things.end(), [&](const SThing& above) {
               return kvtmath::Distance2D(above.Place, it->Place) < Reach;
           });
}

std::vector<int> ScrapHeap::GetFromBelow() const
{
    std::vector<int> numbers;
    std::ranges::transform(Things, std::back_inserter(numbers), &SThing::Number);
    return numbers;
}

Vec3 ScrapHeap::GetLanding(const Vec3& from, float height)
{
    const float x = std::clamp(from.x, Left, Right), way = x - SummitX;
    return {x, 0, std::min(height, SummitZ - way * way * Steepness)};
}
