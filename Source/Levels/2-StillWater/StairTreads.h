#pragma once

#include "Tavo/Core/Find.h"

#include <array>

// The rules of the sea stair. Steps 0 and 1 are the pair that makes the top tread, 2 and 3 the next one; boards n and
// n + 6 are the halves of one log. Any log may make any tread, either way round.
class StairTreads
{
public:
    static constexpr int PairCount = 6, StepCount = 2 * PairCount, BoardCount = StepCount;

    StairTreads() { Occupants.fill(kvt::None); }

    void Fix(int board, int step) { Occupants[step] = board; }
    void Lift(int board); // a loose one stays loose

    int GetOccupant(int step) const { return Occupants[step]; }
    int FindStep(int board) const; // None: it is loose
    bool IsJoined(int pair) const;
    bool Leans(int step) const; // a board on the second step of a pair does, until its other half lies beside it
    bool IsEmpty() const;
    bool IsFull() const;
    bool IsSolved() const;

private:
    std::array<int, StepCount> Occupants;
};
