#pragma once

#include "Players/InfoPlayer.h"
#include "Tavo/Core/Text.h"

#include <algorithm>

// A solved poster's name in the player's list.
inline std::wstring GetPosterRecord(int poster)
{
    return kvt::Format(L"BonusPuzzle_%.2d", poster);
}

// Enters a solved poster or stage into one of the player's lists, once. The entry that fills the list earns the merit.
inline void RecordBonus(std::vector<std::wstring>& done, const std::wstring& name, int all, int merit)
{
    if (std::ranges::count(done, name) > 0)
    {
        return;
    }
    done.push_back(name);
    if (std::ssize(done) >= all)
    {
        TempPlayer.AddAchievement(merit);
    }
}
