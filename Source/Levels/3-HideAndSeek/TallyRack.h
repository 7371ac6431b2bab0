#pragma once

#include <array>
#include <vector>

// The rules of the tally boards. Four boards hold four chips each, and each can lend one to a fifth, the tray. Chips
// come in at the top and sink as far as they can. Chips and places count from 0, board by board and from the top.
class TallyRack
{
public:
    static constexpr int PerBoard = 4, Tray = 4, BoardCount = 5, ChipCount = 16;

    TallyRack();

    bool CanMove(int chip) const; // a board that has lent one waits for that one
    void Move(int chip);          // to the tray, or back; one that cannot does nothing

    bool IsLent(int chip) const;
    int PlaceOf(int chip) const;
    bool IsFull() const { return std::ssize(Boards[Tray]) == PerBoard; }
    bool IsSolved() const;

private:
    int BoardOf(int chip) const { return IsLent(chip) ? Tray : chip / PerBoard; }

    std::array<std::vector<int>, BoardCount> Boards; // their chips, from the top
};
