#pragma once

#include "Players/InfoPlayer.h"

#include <algorithm>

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
