#include "Levels/2-StillWater/StairTreads.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using kvt::None;

void StairTreads::Lift(int board)
{
    std::ranges::replace(Occupants, board, None);
}

int StairTreads::FindStep(int board) const
{
    return kvt::IndexOf(Occupants, board);
}

bool StairTreads::IsJoined(int pair) const
{
    const int first = Occupants[2 * pair], second = Occupants[2 * pair + 1];
    return first != None && second != None && std::abs(first - second) == PairCount;
}

bool StairTreads::Leans(int step) const
{
    return step % 2 == 1 && !IsJoined(step / 2);
}

bool StairTreads::IsEmpty() const
{
    return std::ranges::count(Occupants, None) == StepCount;
}

bool StairTreads::IsFull() const
{
    return std::ranges::count(Occupants, None) == 0;
}

bool StairTreads::IsSolved() const
{
    return std::ranges::all_of(std::views::iota(0, PairCount), [this](int pair) { return IsJoined(pair); });
}
