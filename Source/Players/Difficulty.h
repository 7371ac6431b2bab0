#pragma once

// How much help the player has chosen: the words of SInfoPlayer::DifficultyMode. The difficulty windows write it; the
// story reads it to tell whether a game counts as an expert's.
namespace DifficultyMode {
enum : int
{
    Unset = -1,
    Casual = 0,
    Medium = 1,
    Expert = 2,
    Custom = 3,
    CustomExpert = 4 // chosen piece by piece, but with no more help than Expert
};

constexpr bool IsExpert(int mode)
{
    return mode == Expert || mode == CustomExpert;
}
}
