#include "Levels/WayFinder.h"

#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"

#include <algorithm>
#include <vector>

namespace {

struct SReached
{
    CBaseLevel* Scene;
    std::wstring FirstPortal; // on the way there
};

bool HasSomethingToDo(CBaseLevel& scene)
{
    return CurrentLogic().IsBackBegPending(scene.GetName()) || scene.HasHintTargets(true); // zones open at first sight
}

}

std::wstring FindWayByPortals(const CBaseEpisod& episode, CBaseLevel& start)
{
    std::vector<SReached> reached = {{&start, {}}}; // the nearest first
    for (size_t next = 0; next < reached.size(); ++next)
    {
        const SReached from = reached[next];
        if (from.Scene != &start && HasSomethingToDo(*from.Scene))
        {
            return from.FirstPortal;
        }
        for (const CBaseLevel::SWay& way : from.Scene->GetWays())
        {
            CBaseLevel* to = CBaseEpisod::FindLevel(way.Scene);
            if (std::ranges::count(episode.GetLevels(), to) && !std::ranges::count(reached, to, &SReached::Scene))
            {
                reached.push_back({to, from.Scene == &start ? way.Mesh : from.FirstPortal});
            }
        }
    }
    return {};
}
