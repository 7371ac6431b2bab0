#include "Levels/Parts/LevelHints.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Map.h"
#include "Interface/Windows/Map/MapWay.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

namespace {

int Ask(CBaseRegion* region, int (CHintSearch::*search)(int flags), int flags)
{
    return region ? (region->GetHints().*search)(flags) : CHintSearch::HintNothing;
}

bool HasMap()
{
    return TempPlayer.GetCurrentProgress().MapOpened != 0;
}

}

CLevelHints::CLevelHints(CBaseLevel& level) : CHintSearch(level), Level(level) {}

// ---- The close-ups behind "region" zones

// With the keys of their tips.
CHintSearch::SHintTargets CLevelHints::FindRegionZones(EZoneKind targetKind)
{
    SHintTargets targets;
    for (const SHintTarget& zone : FindActiveZones(EZoneKind::Region))
    {
        CBaseRegion* region = Level.FindRegion(Level.ResolveRegion(zone.Text));
        if (region && region->GetHints().HasHintTargetOfKind(targetKind))
        {
            targets.push_back(
                {zone.Entry, CurrentLogic().FindLogicValue(ToWord(EZoneKind::Region), zone.Text)->TipsText});
        }
    }
    return targets;
}

// ---- Searches: the open close-up first, then this scene, then the closed close-ups

// While something is still to happen in a close-up, it stays open.
bool CLevelHints::IsHidden(int flags) const
{
    const CBaseRegion* region = Level.GetOpenRegion();
    return region && !region->FlushDeferredActions() && !(flags & HintTest);
}

int CLevelHints::FindHint(int flags)
{
    if (!(flags & HintTest) && Level.GetBlockingMode() == CBaseBack::ModeWait)
    {
        return HintRefused;
    }
    int answer = Ask(Level.GetOpenRegion(), &CHintSearch::FindHint, flags);
    if (answer == HintNothing)
    {
        answer = CHintSearch::FindHint(flags);
    }
    const bool mayCome = answer == HintNothing && !Level.FlushDeferredActions(); // what waits may bring something
    return mayCome ? HintRefused : answer;
}

int CLevelHints::FindSpecialZoneHint(int flags)
{
    const int inFront = Ask(Level.GetOpenRegion(), &CHintSearch::FindSpecialZoneHint, flags);
    return inFront == HintNothing && !IsHidden(flags) ? FindOwnSpecialZoneHint(flags) : inFront;
}

int CLevelHints::FindOwnSpecialZoneHint(int flags)
{
    const int answer = CHintSearch::FindSpecialZoneHint(flags);
    const auto inRegion = [&](int kindFlag, EZoneKind kind) {
        return (flags & kindFlag) && ShowOneOf(FindRegionZones(kind), flags);
    };
    const bool found = answer == HintNothing &&
                       (inRegion(HintCollection, EZoneKind::Collection) || inRegion(HintMorph, EZoneKind::Morph));
    return found ? HintFound : answer;
}

int CLevelHints::FindZoneHint(int flags)
{
    const int answer = CHintSearch::FindZoneHint(flags);
    if (answer != HintNothing || !(flags & HintRegion))
    {
        return answer;
    }
    const bool found =
        ShowOneOf(FindRegionZones(EZoneKind::Hint), flags) || ShowOneWithTip(FindRegionZones(EZoneKind::Find), flags);
    return found ? HintFound : HintNothing;
}

int CLevelHints::FindExtraHint(int flags)
{
    const bool regions = flags & HintRegion;
    const auto inRegion = [&](EZoneKind kind) { return regions && ShowOneWithTip(FindRegionZones(kind), flags); };
    const bool found = inRegion(EZoneKind::Push) || inRegion(EZoneKind::ScenePush) || inRegion(EZoneKind::HogPush) ||
                       (regions && ShowOneWithTip(FindZonesWithTips(EZoneKind::Region), flags)) ||
                       ((flags & HintMouse) && ShowMouseZone(flags)) || inRegion(EZoneKind::Mouse);
    return found ? HintFound : HintNothing;
}

int CLevelHints::FindCarriedItemHint(int flags)
{
    const int inFront =
        flags & HintTest ? HintNothing : Ask(Level.GetOpenRegion(), &CHintSearch::FindCarriedItemHint, flags);
    if (inFront != HintNothing || !IsHidden(flags))
    {
        return inFront == HintNothing ? FindOwnCarriedItemHint(flags) : inFront;
    }
    return FindOwnCarriedItemHint(flags | HintTest) == HintFound ? HintRefused
                                                                 : HintNothing; // she keeps it in her hand
}

int CLevelHints::FindOwnCarriedItemHint(int flags)
{
    const int answer = CHintSearch::FindCarriedItemHint(flags);
    if (answer != HintNothing || !(flags & HintRegion) || !g_pGamePanel || g_pGamePanel->IsCarryingNothing())
    {
        return answer;
    }
    SHintTargets zones = FindActiveZones(EZoneKind::Region);
    std::erase_if(zones,
                  [&](const SHintTarget& zone) { return !CanUseCarriedItemInRegion(Level.ResolveRegion(zone.Text)); });
    return ShowOneOf(zones, flags) ? HintFound : HintNothing;
}

bool CLevelHints::CanUseCarriedItemInRegion(Str name)
{
    return Ask(Level.FindRegion(name), &CHintSearch::FindCarriedItemHint, HintTest | HintStory) == HintFound;
}

// ---- Questions of map, music and tutorials, also to scenes that are not played

bool CLevelHints::HasHintTargets(bool restoreFirst)
{
    if (restoreFirst)
    {
        Level.RestoreBack();
    }
    const bool here = !FindThingsToTake().empty() || !FindActiveZones(EZoneKind::Hint).empty() ||
                      !FindActiveZones(EZoneKind::Hog).empty() || !FindAnsweringZones(EZoneKind::SceneFind).empty() ||
                      HasPlaceForItem() || !FindZonesWithTips(EZoneKind::Region).empty() || ShowMouseZone(HintTest);
    constexpr EZoneKind inCloseUps[] = {EZoneKind::Hint, EZoneKind::Find, EZoneKind::ScenePush, EZoneKind::Push,
                                        EZoneKind::Mouse};
    return here || std::ranges::any_of(inCloseUps, [this](EZoneKind kind) { return !FindRegionZones(kind).empty(); });
}

// Items without words of their own do not count.
bool CLevelHints::HasPlaceForItem()
{
    return std::ranges::any_of(FindPlacesForItems(), [](const SHintTarget& place) {
        return !g_pLogic || !g_pLogic->GetPredmets().PushPredmets.at(place.Text).KeyTextTips.empty();
    });
}

bool CLevelHints::HasSmallThing(EZoneKind kind)
{
    return !FindAnsweringZones(kind).empty() ||
           Level.AnyRegion([=](CBaseRegion& region) { return region.GetHints().HasHintTargetOfKind(kind); });
}

bool CLevelHints::HasMorphHintTarget()
{
    return HasSmallThing(EZoneKind::Morph);
}

bool CLevelHints::HasCollectionHintTarget()
{
    return HasSmallThing(EZoneKind::Collection);
}

// ---- Nothing is left here: the way to another location

void CLevelHints::ShowWay(int flags)
{
    if ((flags & HintTest) || !Level.Episode || !g_pMap)
    {
        return;
    }
    if (Level.CameFromOtherBack)
    {
        ShowWayFromSideTrip(flags);
        return;
    }
    const std::wstring way = g_pMap->FindWayToActiveLocation(Level.Episode, flags);
    const bool byMap = g_pMap->GetWayLength() >= 1 || way == WayByMapOnly;
    if (HasMap() && byMap)
    {
        OpenMapForHint();
    }
    else
    {
        ShowExit(Level.FindEntry(way));
    }
}

void CLevelHints::ShowWayFromSideTrip(int flags)
{
    const bool back = !g_pMap->IsActiveLocation(Level.Episode, Level.PrevBackName);
    if (!back)
    {
        g_pMap->FindWayToActiveLocation(Level.Episode, flags);
    }
    if (back || g_pMap->GetWayLength() == 0)
    {
        ShowExit(g_pPortalTriangle ? Level.GetEntryIndexByTriangle(g_pPortalTriangle) : kvt::None);
    }
    else if (HasMap())
    {
        OpenMapForHint();
    }
}

// The marker shows the exit's own arrow where the exit is.
void CLevelHints::ShowExit(int index)
{
    const SBackObject* exit = Level.GetEntry(index);
    if (!exit || !(exit->Object || exit->Triangle))
    {
        return;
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
    Level.ShowHint(index, exit->Object.get(), FirstMarker, true);
}

void CLevelHints::OpenMapForHint()
{
    if (g_pGamePanel)
    {
        g_pGamePanel->HideHintMarkers();
    }
    if (Level.Episode)
    {
        Level.Episode->OpenMap();
    }
    g_pMap->UpdatePlayerMarker();
}
