#include "Levels/BaseLevel.h"

#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"

// ---- Lists: the close-ups of the scene, open or closed, hear a name first

int CBaseLevel::OfferAction(Str name, int type, const SActionQuery* query)
{
    const bool search = type == RunType::Ask && query && query->Match; // 0 only means: not here
    for (const auto& [key, region] : Regions)
    {
        const bool answer = region->RunAction(name, type, query);
        if (answer == search)
        {
            return answer;
        }
    }
    return Undecided;
}

bool CBaseLevel::HasAction(Str name) const
{
    return CBaseBack::HasAction(name) || AnyRegion([&](CBaseRegion& region) { return region.HasAction(name); });
}

int CBaseLevel::CancelDelayedActions(Str name)
{
    int count = CBaseBack::CancelDelayedActions(name);
    ForEachRegion([&](CBaseRegion& region) { count += region.CancelDelayedActions(name); });
    return count;
}

// ---- Records

int CBaseLevel::PerformAction(const SBackAction& action, int type)
{
    if (action.Operation == Op::Open && action.Type == ActionType::BackLevel)
    {
        if (g_pPortalTriangle)
        {
            ReturnFromSideTrip();
        }
        return 1;
    }
    const bool region = action.Operation == Op::Run && action.Type == ActionType::Region;
    if (!region || action.par3 == L"global")
    {
        return CBaseBack::PerformAction(action, type);
    }
    if (type == RunType::Run) // nothing opens while all that waits is made to happen
    {
        RunRegion(action);
    }
    return 1;
}

// ---- Developer words go to the open close-up

bool CBaseLevel::ExecuteCommand(const std::vector<std::wstring>& words)
{
    if (!words.empty() && kvt::EqualNoCase(words.front(), L"add"))
    {
        Zones->UpdatePushZones();
    }
    CBaseRegion* region = GetOpenRegion();
    return region ? region->ExecuteCommand(words) : CBaseBack::ExecuteCommand(words);
}
