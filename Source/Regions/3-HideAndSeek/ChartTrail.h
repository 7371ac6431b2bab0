#pragma once

#include "Tavo/Core/Find.h"

#include <array>
#include <vector>

// Where the trail on the chart leads. It begins at the pier and runs by turns over the chart and over its round pieces,
// which have six openings each and join them by twos. Whichever way they lie, it ends somewhere.
struct ChartTrail
{
    static constexpr int DiscCount = 3, LineCount = 12, WayCount = 3; // lines of the chart, ways over a piece

    enum class End
    {
        Lighthouse,
        Serpent,
        Turtle,
        Whirlpool,
        Ferry
    };
    struct SPart
    {
        int Disc; // None: a line of the chart
        int Number;
    };

    explicit ChartTrail(const std::array<int, DiscCount>& turned); // in thirds of a circle, against the clock

    std::vector<SPart> Parts; // from the pier on
    End LeadsTo = End::Lighthouse;
};
