/*
 * Counts the loads of two pans from the names of scripts. Apply looks the name up without regard
 * to case, changes one pan and lets Settle derive Tilt; Load and Save carry the three numbers
 * between this object and TempPlayer.
 */
#include "Levels/5-FarLight/Balance37.h"

#include "Players/InfoPlayer.h"
#include "Tavo/Core/Find.h"

#include <algorithm>
#include <utility>

namespace {

// The numbers are kept in the saved state of three objects of the scene.
constexpr auto BalanceScene = L"Back_37.KVTM";
constexpr std::pair<const wchar_t*, int Balance37::*> SavedNumbers[] = {
    {L"S_Kolokol1", &Balance37::White}, {L"Back", &Balance37::Black}, {L"S_Kolokol2", &Balance37::Tilt}};

struct SLoadChange
{
    const wchar_t* Event;
    int Balance37::*Pan;
    int By;
};
// The member decides the pan, not the colour in the name: finding B37R2KamenBlack takes 1 from
// White.
constexpr SLoadChange LoadChanges[] = {
    {L"del_find_B37R2KamenBlack", &Balance37::White, -1},  {L"del_find_B37Klin2", &Balance37::White, -1},
    {L"del_push_B37KamenWhite4", &Balance37::White, 4},    {L"del_push_B37KamenBlack5", &Balance37::Black, 5},
    {L"del_find_B37R3KamenWhite2", &Balance37::Black, -1}, {L"del_find_B37Klin1", &Balance37::Black, -1},
};

}

void Balance37::Load()
{
    for (const auto& [object, number] : SavedNumbers)
    {
        TempPlayer.GetBackInt(BalanceScene, object, {}, this->*number);
    }
}

void Balance37::Save() const
{
    for (const auto& [object, number] : SavedNumbers)
    {
        TempPlayer.SetBackInt(BalanceScene, object, {}, this->*number);
    }
}

bool Balance37::Apply(Str event)
{
    const SLoadChange* change =
        kvt::FindIf(LoadChanges, [&](const SLoadChange& one) { return kvt::EqualNoCase(one.Event, event); });
    if (!change)
    {
        return false;
    }
    this->*change->Pan += change->By;
    Settle();
    return true;
}

void Balance37::Settle()
{
    // The sign counts, not the amount: White 4 and Black 0 give -1, and Black 5 then gives 1.
    Tilt = std::clamp(Black - White, -1, 1);
}
