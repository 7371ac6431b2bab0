#pragma once

#include <array>

// What a player gathers beside the story: the counters of SInfoPlayer::Collectibles, and how many there are to find.
namespace Collectibles {

enum ECounter : int
{
    Fidgets = 0,
    FirstKind = 1, // overdue things: kites, umbrellas, teacups, tin boats, gloves, and three kinds that nobody lost
    LastKind = 8,
    EngineParts = 9,
    Pages = 10 // of the Engine's book; its value is the length of BonusParts
};

// By counter. How many parts the Engine has, nobody knows.
inline constexpr std::array<int, 11> Totals{30, 7, 7, 8, 8, 12, 0, 0, 0, 0, 9};

// Of these, what lies in the bonus chapter: four overdue things and four fidgets. Its rooms are numbered from 100.
inline constexpr int InBonusChapter = 8, FirstBonusRoom = 100;

}
