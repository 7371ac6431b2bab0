#include "Levels/6-ThirteenthStroke/RibbonFigure.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

using enum RibbonFigure::EColour;

struct SFigure
{
    std::vector<RibbonFigure::SRibbon> Ribbons;
    std::vector<RibbonFigure::Pair> Scramble;
};

// clang-format off
const SFigure Figures[RibbonFigure::FigureCount] = {
    {{{Pink, {{0, 4}, {0, 2}, {2, 4}}, {0, 2, 4}},
      {Green, {{5, 1}, {1, 3}, {5, 3}}, {1, 3, 5}},
      {Blue, {{0, 1}, {1, 2}, {2, 3}, {3, 4}, {4, 5}, {0, 5}}, {}}},
     {{0, 5}, {2, 4}, {3, 0}, {3, 4}}},

    {{{Green, {{10, 0}, {0, 7}, {10, 7}}, {0, 7, 10}},
      {Pink, {{15, 12}, {12, 13}, {14, 13}, {15, 14}}, {12, 13, 14, 15}},
      {Blue, {{15, 0}, {0, 12}, {12, 7}, {7, 13}, {13, 3}, {3, 14}, {14, 10}, {10, 15}}, {}}},
     {{0, 13}, {14, 12}, {3, 15}}},

    {{{Yellow, {{10, 0}, {0, 7}, {3, 7}, {10, 3}}, {0, 3, 7, 10}},
      {Green, {{10, 6}, {10, 8}, {6, 8}}, {6, 8, 10}},
      {Pink, {{5, 1}, {4, 2}, {5, 2}, {4, 1}}, {1, 2, 4, 5}},
      {Blue, {{0, 6}, {6, 1}, {1, 7}, {7, 2}, {2, 8}, {8, 3}, {9, 3}, {4, 9}, {10, 4}, {10, 5}, {5, 11}, {11, 0}}, {}}},
     {{6, 9}, {1, 3}, {8, 11}}},
};
// clang-format on

constexpr float Tolerances[ColourCount] = {10, 20, 20, 20}; // of a strip's whole length

auto CountStripsAt(const RibbonFigure::SRibbon& ribbon, int point)
{
    return std::ranges::count_if(ribbon.Strips,
                                 [&](const auto& strip) { return strip.first == point || strip.second == point; });
}

}

RibbonFigure::RibbonFigure(int number, const Slots& slots) : Number(number), Places(slots)
{
    std::iota(SlotOf.begin(), SlotOf.end(), 0);
}

void RibbonFigure::Scramble()
{
    for (const auto& [a, b] : Figures[Number].Scramble)
    {
        Swap(a, b);
    }
}

void RibbonFigure::Swap(int a, int b)
{
    std::swap(SlotOf[a], SlotOf[b]);
}

bool RibbonFigure::Uses(int point) const
{
    return std::ranges::any_of(GetRibbons(), [&](const SRibbon& ribbon) { return CountStripsAt(ribbon, point) > 0; });
}

const std::vector<RibbonFigure::SRibbon>& RibbonFigure::GetRibbons() const
{
    return Figures[Number].Ribbons;
}

bool RibbonFigure::IsRight(const SRibbon& ribbon) const
{
    return HasItsLengths(ribbon) && HasItsCorners(ribbon);
}

bool RibbonFigure::IsComplete() const
{
    return std::ranges::all_of(GetRibbons(), [this](const SRibbon& ribbon) { return IsRight(ribbon); });
}

// In any order: each strip takes the first length that is left and fits.
bool RibbonFigure::HasItsLengths(const SRibbon& ribbon) const
{
    std::vector<float> wanted;
    for (const auto& [a, b] : ribbon.Strips)
    {
        wanted.push_back(kvtmath::Distance2D(Places[a], Places[b]));
    }
    for (const auto& [a, b] : ribbon.Strips)
    {
        const float length = kvtmath::Distance2D(GetPlace(a), GetPlace(b));
        const auto fits = [&](float target) { return std::abs(target - length) <= Tolerances[ribbon.Colour]; };
        if (const auto found = std::ranges::find_if(wanted, fits); found != wanted.end())
        {
            wanted.erase(found);
        }
    }
    return wanted.empty();
}

bool RibbonFigure::HasItsCorners(const SRibbon& ribbon) const
{
    return std::ranges::all_of(ribbon.Corners, [&](int slot) {
        const int point = int(std::ranges::find(SlotOf, slot) - SlotOf.begin());
        return CountStripsAt(ribbon, point) == 2;
    });
}
