#include "Levels/4-StormOnLoan/PowderBalance.h"

#include <algorithm>
#include <functional>

bool PowderBalance::Place(int load, int pan)
{
    if (IsEmptyCup(load) && HoldsEmptyCup())
    {
        return false;
    }
    Sides[size_t(pan)].push_back(load);
    return true;
}

void PowderBalance::Take(int load)
{
    for (std::vector<int>& pan : Sides)
    {
        std::erase(pan, load);
    }
}

bool PowderBalance::IsOnPan(int load) const
{
    return std::ranges::any_of(Sides,
                               [load](const std::vector<int>& pan) { return std::ranges::count(pan, load) > 0; });
}

bool PowderBalance::AreAllFilled() const
{
    return std::ranges::all_of(Filled, std::identity());
}

int PowderBalance::GetLean() const
{
    return std::clamp(GetWeight(Left) - GetWeight(Right), -1, 1);
}

std::optional<PowderBalance::SPour> PowderBalance::FindPour() const
{
    for (const int pan : {Left, Right})
    {
        const int lack = GetWeight(pan == Left ? Right : Left) - GetWeight(pan);
        for (const int load : GetLoads(pan))
        {
            if (IsEmptyCup(load) && Numbers[size_t(load)] == lack)
            {
                return SPour{load, pan};
            }
        }
    }
    return std::nullopt;
}

int PowderBalance::GetWeight(int pan) const
{
    int weight = 0;
    for (const int load : GetLoads(pan))
    {
        weight += IsEmptyCup(load) ? 0 : Numbers[size_t(load)];
    }
    return weight;
}

bool PowderBalance::HoldsEmptyCup() const
{
    return std::ranges::any_of(Sides, [this](const std::vector<int>& pan) {
        return std::ranges::any_of(pan, [this](int load) { return IsEmptyCup(load); });
    });
}
