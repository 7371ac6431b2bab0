#include "Interface/Windows/Map/MapWay.h"

#include "Interface/Windows/Map/MapTable.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Find.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

namespace {

struct SReached
{
    const SMapLocation* Location;
    const SMapNeighbour* FirstStep; // on the way there
    int Steps;
};

// A scene that only belongs to another one leads to no goal but that one.
bool IsGoal(const CMapTable& table, const SMapLocation& from, const SMapLocation& to, int mask)
{
    const bool onlyParent = from.GetState() != SMapLocation::Active && !from.ParentBack.empty();
    return (!onlyParent || to.Name == from.ParentBack) && table.GetHintFlags(to.Name, mask);
}

// On the walk after the end the map takes her where no way leads on foot.
SMapWay FindWayByMap(const CMapTable& table, const SMapLocation& start, int mask)
{
    const SMapLocation* target = kvt::FindIf(table.GetLocations(), [&](const SMapLocation& location) {
        return &location != &start && location.IsOnShow(SMapLocation::Active) &&
               table.GetHintFlags(location.Name, mask);
    });
    return target ? SMapWay{target, 0, WayByMapOnly} : SMapWay{};
}

}

// All steps cost the same, so the nearest scenes are looked at first.
SMapWay FindMapWay(const CMapTable& table, const SMapLocation& start, int mask)
{
    std::vector<SReached> open = {{&start, nullptr, 0}};
    std::set<const SMapLocation*> done;
    while (!open.empty())
    {
        const auto nearest = std::ranges::min_element(open, {}, &SReached::Steps);
        const SReached from = std::exchange(*nearest, open.back());
        open.pop_back();
        done.insert(from.Location);
        for (const SMapNeighbour& neighbour : from.Location->Neighbours)
        {
            const SMapLocation* to = table.Find(neighbour.Name);
            if (!to || !to->Open || !to->IsPassable() || done.contains(to))
            {
                continue;
            }
            auto way = std::ranges::find(open, to, &SReached::Location);
            if (way == open.end())
            {
                way = open.insert(way, {to, from.FirstStep ? from.FirstStep : &neighbour, from.Steps + 1});
            }
            if (IsGoal(table, *from.Location, *to, mask))
            {
                return {to, start.ZeroLengthOfWay ? 0 : way->Steps - 1, way->FirstStep->Portal};
            }
        }
    }
    return TempPlayer.IsPartReplay() ? FindWayByMap(table, start, mask) : SMapWay{};
}
