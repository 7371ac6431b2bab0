#include "Regions/3-HideAndSeek/SlidingLid.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int Tail = 5, Spout = 6, Belly = 9, Face = 10, Whale[] = {Tail, Spout, Belly, Face};

}

SlidingLid::SlidingLid() : Places{5, 1, 2, 6, 4, 0, 3, 7, 8, 12, 15, 11, 9, 13, 14, 10} {}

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
    for (const int tile : Whale)
    {
        std::swap(Places[size_t(tile)], *std::ranges::find(Places, tile));
    }
}

bool SlidingLid::IsSolved() const
{
    return std::ranges::all_of(Whale, [this](int tile) { return PlaceOf(tile) == tile; });
}

int SlidingLid::CountSeams() const
{
    const auto beside = [this](int left, int right) {
        return PlaceOf(right) == PlaceOf(left) + 1 && PlaceOf(right) % Side != 0;
    };
    const auto below = [this](int upper, int lower) { return PlaceOf(lower) == PlaceOf(upper) + Side; };
    return beside(Tail, Spout) + beside(Belly, Face) + below(Tail, Belly) + below(Spout, Face);
}
