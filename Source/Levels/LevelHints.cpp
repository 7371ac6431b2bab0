#include "Levels/BaseLevel.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Map.h"
#include "Interface/Windows/Map/MapWay.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"

#include <algorithm>

namespace {

constexpr const wchar_t* Region = L"region";

int Ask(CBaseRegion* region, int (CBaseBack::*search)(int flags), int flags)
{
    return region ? (region->*search)(flags) : CBaseBack::HintNothing;
}

}

// ---- The close-ups behind "region" zones

// With the keys of their tips.
CBaseBack::SHintTargets CBaseLevel::FindRegionZones(Str targetKind)
{
    SHintTargets targets;
    for (const SHintTarget& zone : FindActiveZones(Region))
    {
        CBaseRegion* region = FindRegion(ResolveRegion(zone.Text));
        if (region && region->HasHintTargetOfKind(targetKind))
        {
            targets.push_back({zone.Entry, CurrentLogic().FindLogicValue(Region, zone.Text)->TipsText});
        }
    }
    return targets;
}

// ---- Searches: the open close-up first, then this scene, then the closed close-ups

int CBaseLevel::FindHint(int flags)
{
    if (!(flags & HintTest))
    {
        TransitionTarget = -1;
        if (GetBlockingMode() == ModeWait)
        {
            return HintRefused;
        }
    }
    int answer = Ask(GetOpenRegion(), &CBaseBack::FindHint, flags);
    if (answer == HintNothing)
    {
        answer = CBaseBack::FindHint(flags);
    }
    return answer == HintNothing && !FlushDeferredActions() ? HintRefused : answer; // what waits may bring something
}

int CBaseLevel::FindSpecialZoneHint(int flags)
{
    const int answer = Ask(GetOpenRegion(), &CBaseBack::FindSpecialZoneHint, flags);
    return answer == HintNothing ? CBaseBack::FindSpecialZoneHint(flags) : answer;
}

int CBaseLevel::FindZoneHint(int flags)
{
    const int answer = CBaseBack::FindZoneHint(flags);
    if (answer != HintNothing || !(flags & HintRegion))
    {
        return answer;
    }
    const bool found = ShowOneOf(FindRegionZones(L"hint"), flags) || ShowOneWithTip(FindRegionZones(L"find"), flags);
    return found ? HintFound : HintNothing;
}

int CBaseLevel::FindExtraHint(int flags)
{
    const bool regions = flags & HintRegion;
    const auto inRegion = [&](Str kind) { return regions && ShowOneWithTip(FindRegionZones(kind), flags); };
    const bool found = inRegion(L"push") || inRegion(L"spush") || inRegion(L"hpush") ||
                       (regions && ShowOneWithTip(FindZonesWithTips(Region), flags)) ||
                       ((flags & HintMouse) && ShowMouseZone(flags)) || inRegion(L"mouse");
    return found ? HintFound : HintNothing;
}

int CBaseLevel::FindCarriedItemHint(int flags)
{
    int answer = HintNothing;
    if (!(flags & HintTest))
    {
        TransitionTarget = -1;
        answer = Ask(GetOpenRegion(), &CBaseBack::FindCarriedItemHint, flags);
    }
    if (answer == HintNothing)
    {
        answer = CBaseBack::FindCarriedItemHint(flags);
    }
    if (answer != HintNothing || !(flags & HintRegion) || !g_pGamePanel || g_pGamePanel->IsCarryingNothing())
    {
        return answer;
    }
    SHintTargets zones = FindActiveZones(Region);
    std::erase_if(zones, [&](const SHintTarget& zone) { return !CanUseCarriedItemInRegion(ResolveRegion(zone.Text)); });
    return ShowOneOf(zones, flags) ? HintFound : HintNothing;
}

bool CBaseLevel::CanUseCarriedItemInRegion(Str name)
{
    return Ask(FindRegion(name), &CBaseBack::FindCarriedItemHint, HintTest | HintStory) == HintFound;
}

// A hint on something of the scene closes the close-up that covers it.
void CBaseLevel::ShowHint(int entry, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst)
{
    if (CBaseRegion* region = GetOpenRegion())
    {
        if (!region->FlushDeferredActions())
        {
            return; // the player is to see first what she has caused
        }
        const bool closes = Host.BeginClose();
        if (closes)
        {
            OnRegionCloses();
            RunBackAction(L"close_region_" + region->GetName()); // and once more when it has closed
        }
        if (closes && ModeStack.size() > 1)
        {
            return; // likewise
        }
    }
    CBaseBack::ShowHint(entry, target, marker, hideFirst);
}

// ---- Questions of map, music and tutorials, also to scenes that are not played

bool CBaseLevel::HasHintTargets(bool restoreFirst)
{
    if (restoreFirst)
    {
        RestoreBack();
    }
    return !FindThingsToTake().empty() || !FindActiveZones(L"hint").empty() || !FindActiveZones(L"hog").empty() ||
           !FindAnsweringZones(L"sfind").empty() || !FindRegionZones(L"hint").empty() ||
           !FindRegionZones(L"find").empty() || HasPlaceForItem() || !FindRegionZones(L"spush").empty() ||
           !FindRegionZones(L"push").empty() || !FindZonesWithTips(Region).empty() || ShowMouseZone(HintTest) ||
           !FindRegionZones(L"mouse").empty();
}

// Items without words of their own do not count.
bool CBaseLevel::HasPlaceForItem()
{
    return std::ranges::any_of(FindPlacesForItems(), [](const SHintTarget& place) {
        return !g_pLogic || !g_pLogic->GetPredmets().PushPredmets.at(place.Text).KeyTextTips.empty();
    });
}

bool CBaseLevel::HasMorphHintTarget()
{
    return !FindAnsweringZones(L"morph").empty();
}

bool CBaseLevel::HasCollectionHintTarget()
{
    const std::wstring collection = L"collection";
    return !FindAnsweringZones(collection).empty() ||
           AnyRegion([&](CBaseRegion& region) { return region.HasHintTargetOfKind(collection); });
}

int CBaseLevel::UpdateHintTargets(int all)
{
    int count = CBaseBack::UpdateHintTargets(all);
    ForEachRegion([&](CBaseRegion& region) { count += region.UpdateHintTargets(all); });
    return count;
}

int CBaseLevel::FindPushHintTarget()
{
    int count = CBaseBack::FindPushHintTarget();
    ForEachRegion([&](CBaseRegion& region) { count += region.FindPushHintTarget(); });
    return count;
}

int CBaseLevel::CountMouseZones()
{
    int count = CBaseBack::CountMouseZones();
    ForEachRegion([&](CBaseRegion& region) { count += region.CountMouseZones(); });
    return count;
}

// ---- Nothing is left here: the way to another location

int CBaseLevel::FindWayHint(int flags)
{
    if ((flags & HintTest) || !Episode || !g_pMap)
    {
        return 0;
    }
    const bool hasMap = TempPlayer.GetCurrentProgress().MapOpened != 0;
    if (CameFromOtherBack)
    {
        const bool back = !g_pMap->IsActiveLocation(Episode, PrevBackName);
        if (!back)
        {
            g_pMap->FindWayToActiveLocation(Episode, flags);
        }
        if (back || g_pMap->GetWayLength() == 0)
        {
            ShowExit(g_pPortalTriangle ? GetEntryIndexByTriangle(g_pPortalTriangle) : -1);
        }
        else if (hasMap)
        {
            OpenMapForHint();
        }
        return -1;
    }

    const std::wstring way = g_pMap->FindWayToActiveLocation(Episode, flags);
    const bool onlyMap = TempPlayer.IsPartReplay() && way == WayByMapOnly;
    if (!hasMap || (g_pMap->GetWayLength() < 1 && !onlyMap))
    {
        return ShowExit(FindEntry(way)) ? -1 : 0;
    }
    OpenMapForHint();
    return -1;
}

// The marker shows the exit's own arrow where the exit is.
bool CBaseLevel::ShowExit(int index)
{
    const SBackObject* exit = GetEntry(index);
    if (!exit || !(exit->Object || exit->Triangle))
    {
        return false;
    }
    if (exit->Object)
    {
        exit->Object->LoadTransformForMesh();
    }
    if (exit->Object && exit->Triangle)
    {
        exit->Object->SetPosition3D(exit->Triangle->GetPosition3D());
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->HideHintMarkers();
    }
    ShowHint(index, exit->Object.get(), FirstMarker, true);
    return true;
}

void CBaseLevel::OpenMapForHint()
{
    if (g_pGamePanel)
    {
        g_pGamePanel->HideHintMarkers();
    }
    if (Episode)
    {
        Episode->OpenMap();
    }
    g_pMap->UpdatePlayerMarker();
}
