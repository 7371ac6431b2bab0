#include "Regions/3-HideAndSeek/SlidingLid.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int Middle[] = {5, 6, 9, 10};

}

SlidingLid::SlidingLid() : Places{0, 1, 2, 3, 4, 5, 6, 7, 15, 10, 9, 11, 12, 13, 14, 8} {}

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
    return std::ranges::all_of(Middle, [this](int tile) { return PlaceOf(tile) == tile; });
}
