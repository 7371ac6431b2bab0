#include "Levels/BaseLevel.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Map.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"

#include <algorithm>

namespace {

constexpr const wchar_t* Region = L"region";

}

// ---- The close-ups behind "region" zones

// Adds the zone when its close-up holds a target of this kind; without a kind, when anything is left in it.
bool CBaseLevel::CollectZoneObject(Str kind, Str zone, std::vector<int>& list, int entry, const wchar_t* targetKind)
{
    if (kind != Region)
    {
        return CBaseBack::CollectZoneObject(kind, zone, list, entry, targetKind);
    }
    const std::wstring wanted = targetKind ? targetKind : L"";
    CBaseRegion* region = wanted.empty() ? nullptr : FindRegion(ResolveRegion(zone));
    const bool found = wanted.empty()                          ? RegionZoneHasTargets(zone)
                       : !region                               ? false
                       : wanted == L"find" || wanted == L"hog" ? region->UpdateHintTargets(0) > 0
                                                               : region->HasHintTargetOfKind(wanted);
    if (found)
    {
        list.push_back(entry);
    }
    return found;
}

// With the keys of their tips.
CBaseBack::SHintTargets CBaseLevel::FindRegionZones(const wchar_t* targetKind)
{
    SHintTargets targets;
    for (const SHintTarget& zone : FindActiveZones(Region))
    {
        std::vector<int> entries;
        if (CollectZoneObject(Region, zone.Text, entries, zone.Entry, targetKind))
        {
            targets.push_back({zone.Entry, CurrentLogic().FindLogicValue(Region, zone.Text)->TipsText});
        }
    }
    return targets;
}

// ---- Searches: the open close-up first, then this scene, then the closed close-ups

int CBaseLevel::FindHint(int flags)
{
    const bool test = flags & HintTest;
    if (!test)
    {
        TransitionTarget = -1;
        if (GetBlockingMode() == ModeWait)
        {
            return 0;
        }
    }
    if (GetBlockingMode() == ModeRegion && CurrentRegion)
    {
        if (const int answer = CurrentRegion->FindHint(flags); answer != -1)
        {
            return answer;
        }
    }
    const int answer = CBaseBack::FindHint(flags);
    return answer == -1 && !FlushDeferredActions() ? 0 : answer; // what waits may bring something
}

int CBaseLevel::FindSpecialZoneHint(int flags)
{
    if (GetBlockingMode() == ModeRegion && CurrentRegion)
    {
        if (const int answer = CurrentRegion->FindSpecialZoneHint(flags); answer != -1)
        {
            return answer;
        }
    }
    return CBaseBack::FindSpecialZoneHint(flags);
}

int CBaseLevel::FindZoneHint(int flags)
{
    const int answer = CBaseBack::FindZoneHint(flags);
    if (answer != -1 || !(flags & HintRegion))
    {
        return answer;
    }
    const bool found = ShowOneOf(FindRegionZones(L"hint"), flags) || ShowOneWithTip(FindRegionZones(L"find"), flags);
    return found ? 1 : -1;
}

int CBaseLevel::FindExtraHint(int flags)
{
    const bool regions = flags & HintRegion;
    const bool found =
        (regions &&
         (ShowOneWithTip(FindRegionZones(L"push"), flags) || ShowOneWithTip(FindRegionZones(L"spush"), flags) ||
          ShowOneWithTip(FindRegionZones(L"hpush"), flags) || ShowOneWithTip(FindZonesWithTips(Region), flags))) ||
        ((flags & HintMouse) && ShowMouseZone(flags)) || (regions && ShowOneWithTip(FindRegionZones(L"mouse"), flags));
    return found ? 1 : -1;
}

int CBaseLevel::FindCarriedItemHint(int flags)
{
    if (!(flags & HintTest))
    {
        TransitionTarget = -1;
        if (GetBlockingMode() == ModeRegion && CurrentRegion)
        {
            if (const int answer = CurrentRegion->FindCarriedItemHint(flags); answer != -1)
            {
                return answer;
            }
        }
    }
    const int answer = CBaseBack::FindCarriedItemHint(flags);
    if (answer != -1 || !(flags & HintRegion) || !g_pGamePanel || g_pGamePanel->GetCarriedItem().empty())
    {
        return answer;
    }
    SHintTargets zones = FindActiveZones(Region);
    std::erase_if(zones, [&](const SHintTarget& zone) { return !CanUseCarriedItemInRegion(ResolveRegion(zone.Text)); });
    return ShowOneOf(zones, flags) ? 1 : -1;
}

bool CBaseLevel::CanUseCarriedItemInRegion(Str name)
{
    CBaseRegion* region = FindRegion(name);
    return region && region->FindCarriedItemHint(HintTest | 0xFFFFFF) == 1;
}

// A hint on something of the scene closes the close-up that covers it.
void CBaseLevel::ShowHint(int entry, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst)
{
    if (GetBlockingMode() == ModeRegion && CurrentRegion)
    {
        if (!CurrentRegion->FlushDeferredActions() || (CloseRegionForHint() && ModeStack.size() > 1))
        {
            return;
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
    const auto hasItems = [this] {
        return std::ranges::any_of(FindPlacesForItems(), [](const SHintTarget& place) {
            const auto* items = g_pLogic ? &g_pLogic->GetPredmets().PushPredmets : nullptr;
            const auto item = items ? items->find(place.Text) : decltype(items->end())();
            return !items || (item != items->end() && !item->second.KeyTextTips.empty());
        });
    };
    return !FindThingsToTake().empty() || !FindActiveZones(L"hint").empty() || !FindActiveZones(L"hog").empty() ||
           !FindAnsweringZones(L"sfind").empty() || !FindRegionZones(L"hint").empty() ||
           !FindRegionZones(L"find").empty() || hasItems() || !FindRegionZones(L"spush").empty() ||
           !FindRegionZones(L"push").empty() || !FindZonesWithTips(Region).empty() || ShowMouseZone(HintTest) ||
           !FindRegionZones(L"mouse").empty();
}

bool CBaseLevel::HasMorphHintTarget()
{
    return !FindAnsweringZones(L"morph").empty();
}

bool CBaseLevel::HasCollectionHintTarget()
{
    const std::wstring collection = L"collection";
    return !FindAnsweringZones(collection).empty() || std::ranges::any_of(Regions, [&](const auto& region) {
        return region.second->HasHintTargetOfKind(collection);
    });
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
    if ((flags & HintTest) || !g_pMap)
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
    const bool onlyMap = TempPlayer.IsPartReplay() && way == L"PO_MapColl";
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
    ShowHint(index, exit->Object.get(), 0, true);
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
