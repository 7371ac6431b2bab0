#include "Regions/3-HideAndSeek/ChartTrail.h"

#include <algorithm>

using kvt::None;

namespace {

constexpr int OpeningCount = 6;

// An opening of a piece; they count clockwise from the lower right one. Or an end of the trail, which has no disc.
struct SPlace
{
    int Disc, Opening;

    bool operator==(const SPlace&) const = default;
};

constexpr SPlace AtEnd(ChartTrail::End end)
{
    return {None, int(end)};
}

using enum ChartTrail::End;

constexpr SPlace Lines[ChartTrail::LineCount][2] = {
    {{0, 2}, {None, None}}, // the pier
    {{0, 5}, {1, 2}},
    {{0, 4}, {1, 3}},
    {{1, 5}, {2, 4}},
    {{1, 0}, {2, 3}},
    {{0, 0}, {2, 2}},
    {{0, 1}, {2, 1}},
    {{2, 0}, AtEnd(Lighthouse)},
    {{1, 1}, AtEnd(Serpent)},
    {{0, 3}, AtEnd(Turtle)},
    {{1, 4}, AtEnd(Whirlpool)},
    {{2, 5}, AtEnd(Ferry)},
};

// Which openings are joined while a piece lies as it was drawn.
constexpr int Ways[ChartTrail::DiscCount][ChartTrail::WayCount][2] = {
    {{0, 2}, {1, 5}, {3, 4}},
    {{0, 2}, {1, 3}, {4, 5}},
    {{0, 3}, {1, 2}, {4, 5}},
};

// The pair that has this end; its other end follows.
template <class Place, size_t Count> int Cross(const Place (&pairs)[Count][2], Place& end)
{
    const auto* pair =
        std::ranges::find_if(pairs, [&end](const auto& ends) { return std::ranges::count(ends, end) > 0; });
    end = (*pair)[0] == end ? (*pair)[1] : (*pair)[0];
    return int(pair - pairs);
}

}

ChartTrail::ChartTrail(const std::array<int, DiscCount>& turned)
{
    SPlace place{None, None};
    do
    {
        Parts.push_back({None, Cross(Lines, place)});
        if (const int disc = place.Disc; disc != None)
        {
            const int third = OpeningCount / 3 * turned[size_t(disc)];
            int opening = (place.Opening + third) % OpeningCount;
            Parts.push_back({disc, Cross(Ways[disc], opening)});
            place.Opening = (opening + OpeningCount - third) % OpeningCount;
        }
    } while (place.Disc != None);
    LeadsTo = End(place.Opening);
}
