#pragma once

#include <array>

// The rules of the chest's lid: fifteen tiles on four by four places. Both count from 0, row by row, and a tile is at
// home on the place of its own number. Only the whale's four, those of the middle, have to get there; once they are put
// together, wherever that is, the rest is mere pushing. Two of the others are a red herring.
class SlidingLid
{
public:
    static constexpr int Side = 4, TileCount = 15;

    // Whale and herring have each other's tails, and nothing else is wrong. Ten moves make him whole.
    SlidingLid();

    bool CanSlide(int tile) const; // it lies beside the gap
    void Slide(int tile);          // one that cannot does nothing
    void Solve();                  // the whale's tiles change places with whatever is in their way

    bool IsSolved() const;
    int CountSeams() const;          // of the whale's four: where two quarters meet as they should, wherever that is
    bool IsHerringWhole() const;     // its tail and head lie side by side
    bool IsWhaleWhole() const;       // somewhere
    bool HasTheHerringsTail() const; // he would be whole, if that were his
    int PlaceOf(int tile) const { return Places[size_t(tile)]; }
    int GetGap() const { return Places.back(); }

private:
    int CountSeamsWith(int tail) const;
    bool Meet(int left, int right) const;
    bool MeetBelow(int upper, int lower) const { return PlaceOf(lower) == PlaceOf(upper) + Side; }

    std::array<int, TileCount + 1> Places; // of the tiles, then of the gap
};
