#pragma once

#include <array>

// The rules of the chest's lid: fifteen tiles on four by four places. Both count from 0, row by row, and a tile is at
// home on the place of its own number. Only the four of the middle have to get there.
class SlidingLid
{
public:
    static constexpr int Side = 4, TileCount = 15;

    // Those four lie together, one place to the right. Any push parts them: the gap has to go round. Eleven moves.
    SlidingLid();

    bool CanSlide(int tile) const; // it lies beside the gap
    void Slide(int tile);          // one that cannot does nothing
    void Solve();                  // the middle tiles change places with whatever is in their way

    bool IsSolved() const;
    bool IsWhole() const; // the four lie together as they should, wherever that is
    int PlaceOf(int tile) const { return Places[size_t(tile)]; }
    int GetGap() const { return Places.back(); }

private:
    std::array<int, TileCount + 1> Places; // of the tiles, then of the gap
};
