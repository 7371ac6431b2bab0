#include "Regions/3-HideAndSeek/SlidingLid.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int Tail = 5, Spout = 6, Belly = 9, Face = 10, Whale[] = {Tail, Spout, Belly, Face};
constexpr int HerringTail = 12, HerringHead = 13;
constexpr int AllSeams = 4;

}

SlidingLid::SlidingLid() : Places{0, 1, 2, 3, 4, HerringTail, Spout, 7, 8, Belly, Face, 11, Tail, HerringHead, 14, 15} {}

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
    return CountSeamsWith(Tail);
}

int SlidingLid::CountSeamsWith(int tail) const
{
    return Meet(tail, Spout) + Meet(Belly, Face) + MeetBelow(tail, Belly) + MeetBelow(Spout, Face);
}

bool SlidingLid::IsHerringWhole() const
{
    return Meet(HerringTail, HerringHead);
}

bool SlidingLid::IsWhaleWhole() const
{
    return CountSeamsWith(Tail) == AllSeams;
}

bool SlidingLid::HasTheHerringsTail() const
{
    return CountSeamsWith(HerringTail) == AllSeams;
}

bool SlidingLid::Meet(int left, int right) const
{
    return PlaceOf(right) == PlaceOf(left) + 1 && PlaceOf(right) % Side != 0;
}
