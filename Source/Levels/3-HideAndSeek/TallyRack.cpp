#include "Levels/3-HideAndSeek/TallyRack.h"

#include <algorithm>

namespace {

constexpr int Fitting[] = {3, 7, 10, 12};

}

TallyRack::TallyRack()
{
    for (int chip = 0; chip < ChipCount; chip++)
    {
        Boards[chip / PerBoard].push_back(chip);
    }
}

bool TallyRack::CanMove(int chip) const
{
    return IsLent(chip) || std::ssize(Boards[chip / PerBoard]) == PerBoard;
}

void TallyRack::Move(int chip)
{
    if (CanMove(chip))
    {
        std::vector<int>& to = Boards[IsLent(chip) ? chip / PerBoard : Tray];
        std::erase(Boards[BoardOf(chip)], chip);
        to.insert(to.begin(), chip);
    }
}

bool TallyRack::IsLent(int chip) const
{
    return std::ranges::count(Boards[Tray], chip) > 0;
}

int TallyRack::PlaceOf(int chip) const
{
    const int board = BoardOf(chip);
    return (board + 1) * PerBoard - int(Boards[board].end() - std::ranges::find(Boards[board], chip));
}

bool TallyRack::IsSolved() const
{
    return std::ranges::is_permutation(Boards[Tray], Fitting);
}
