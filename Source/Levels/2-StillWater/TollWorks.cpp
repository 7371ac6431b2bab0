#include "Levels/2-StillWater/TollWorks.h"

#include <optional>

namespace {

struct SBar
{
    int Knob; // from 1, as in the drawing
    int A, B; // the places at its ends. Only the drawing knows where they are
};

constexpr SBar Bars[] = {
    {1, 17, 18}, {2, 7, 28},   {2, 14, 21},  {3, 13, 27},  {4, 12, 19},  {5, 3, 24},  {6, 1, 9},   {7, 15, 22},
    {8, 6, 7},   {9, 13, 14},  {10, 19, 21}, {11, 24, 27}, {12, 15, 17}, {13, 0, 4},  {13, 1, 3},  {14, 9, 23},
    {15, 3, 6},  {16, 27, 28}, {17, 22, 25}, {17, 23, 24}, {18, 9, 11},  {19, 0, 15}, {20, 4, 25}, {20, 11, 18},
};

std::optional<int> FindPlaceAcross(int knob, int place)
{
    for (const SBar& bar : Bars)
    {
        if (bar.Knob == knob + 1 && (bar.A == place || bar.B == place))
        {
            return bar.A == place ? bar.B : bar.A;
        }
    }
    return {};
}

}

bool TollWorks::CanTurn(int knob) const
{
    return FindPlaceAcross(knob, CoinPlace).has_value();
}

void TollWorks::Turn(int knob)
{
    if (const std::optional<int> across = FindPlaceAcross(knob, CoinPlace))
    {
        CoinPlace = *across;
        Clicks++;
    }
}
