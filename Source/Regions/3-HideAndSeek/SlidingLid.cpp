#include "Regions/3-HideAndSeek/SlidingLid.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int Middle[] = {5, 6, 9, 10};

}

SlidingLid::SlidingLid() : Places{0, 1, 2, 3, 4, 6, 7, 5, 8, 10, 11, 15, 12, 13, 14, 9} {}

bool SlidingLid::CanSlide(int tile) const
{
    const int place = PlaceOf(tile), gap = GetGap();
    return std::abs(place / Side - gap / Side) + std::abs(place % Side - gap % Side) == 1;
}

void SlidingLid::Slide(int tile)
{
    if (CanSlide(tile))
    {
        std::swap(Places[size_t(tile)], Places.back());
    }
}

void SlidingLid::Solve()
{
    for (const int tile : Middle)
    {
        std::swap(Places[size_t(tile)], *std::ranges::find(Places, tile));
    }
}

bool SlidingLid::IsSolved() const
{
    return IsWhole() && PlaceOf(Middle[0]) == Middle[0];
}

bool SlidingLid::IsWhole() const
{
    const int first = PlaceOf(Middle[0]), drift = first - Middle[0];
    return first % Side < Side - 1 &&
           std::ranges::all_of(Middle, [this, drift](int tile) { return PlaceOf(tile) == tile + drift; });
}
