#pragma once

#include <array>

// The rules of the chest's lid: fifteen tiles on four by four places. Both count from 0, row by row, and a tile is at
// home on the place of its own number. Only the whale's four, those of the middle, have to get there.
class SlidingLid
{
public:
    static constexpr int Side = 4, TileCount = 15;

    SlidingLid(); // the whale lies in the corners, and the gap in the middle: at least 22 moves

    bool CanSlide(int tile) const; // it lies beside the gap
    void Slide(int tile);          // one that cannot does nothing
    void Solve();                  // the whale's tiles change places with whatever is in their way

    bool IsSolved() const;
    int CountSeams() const; // of the whale's four: where two quarters meet as they should, wherever that is
    int PlaceOf(int tile) const { return Places[size_t(tile)]; }
    int GetGap() const { return Places.back(); }

private:
    std::array<int, TileCount + 1> Places; // of the tiles, then of the gap
};
