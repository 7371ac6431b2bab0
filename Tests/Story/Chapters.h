#pragma once

#include "Benches/GameBench.h"
#include "Players/InfoPlayer.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

struct SChapter
{
    const char* Name;
    const wchar_t* Episode;
    const wchar_t* FirstGoal; // it begins when she is given this, and ends with the next one's or with its episode

    bool IsBonus() const { return *Episode == L'1'; }
    bool HasBegun() const { return std::ranges::count(TempPlayer.GetCurrentProgress().Goals, FirstGoal) > 0; }
    bool IsOver() const;
};

inline constexpr SChapter Chapters[] = {
    {"Ledger", L"0", L"g001"},      {"StillWater", L"0", L"g004"}, {"HideAndSeek", L"0", L"g007"},
    {"StormOnLoan", L"0", L"g010"}, {"FarLight", L"0", L"g013"},   {"ThirteenthStroke", L"1", L"g017"},
};

inline bool SChapter::IsOver() const
{
    const SChapter* next = this + 1;
    return TempPlayer.Progress[IsBonus()].FinishCount > 0 ||
           (next != std::end(Chapters) && next->IsBonus() == IsBonus() && next->HasBegun());
}

inline std::filesystem::path GetFolder(const char* variable) // empty: it is not set
{
    return std::getenv(variable) ? std::getenv(variable) : "";
}

// The save that the whole story has left at the beginning of this chapter. False: there is none.
inline bool CopySaveOf(const SChapter& chapter, const std::filesystem::path& home)
{
    const std::filesystem::path saves = GetFolder("SAVES");
    const bool found = !saves.empty() && exists(saves / chapter.Name);
    if (found)
    {
        CopySavedGames(saves / chapter.Name, home);
    }
    return found;
}
