#include "Logic/BaseEpisod.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/LevelHints.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

// The hint button: what can be done now. First in the close-up over the scene, then in the scene, then in the places
// that items of the panel lead to, last in another location.

namespace {

constexpr int Nothing = CHintSearch::HintNothing, Blocked = CHintSearch::HintRefused, Found = CHintSearch::HintFound;

void PutDownItem(int flags)
{
    if (g_pGamePanel && !(flags & CHintSearch::HintTest))
    {
        g_pGamePanel->ReturnCarriedItem();
    }
}

// Zones that are there for hints, and the place for what the player carries.
int ShowNearHint(CBaseBack& scene, int flags)
{
    if (const int answer = scene.GetHints().FindSpecialZoneHint(flags); answer != Nothing)
    {
        PutDownItem(flags);
        return answer;
    }
    return scene.GetHints().FindCarriedItemHint(flags);
}

int FindUse(CBaseBack* place)
{
    return place && place->GetHints().FindHint(CHintSearch::HintTest | CHintSearch::HintStory) == Found ? Found
                                                                                                        : Nothing;
}

}

bool CBaseEpisod::CanShowHint() const
{
    if (State != Playing)
    {
        return false;
    }
    return HasGlobalRegion() ? GetGlobalRegion()->IsIdle() : Level && Level->GetRegionOpenState() == CBaseRegion::Open;
}

int CBaseEpisod::ShowHint(int flags)
{
    if (State != Playing || !Level || !TempPlayer.GetCurrentProgress().PendingPredmet.empty())
    {
        return Blocked;
    }
    const int answer = HasGlobalRegion() ? ShowHintInGlobalRegion(flags) : Nothing;
    return answer == Nothing ? ShowHintInLevel(flags) : answer;
}

int CBaseEpisod::ShowHintInGlobalRegion(int flags)
{
    if (!GetGlobalRegion()->IsIdle())
    {
        return Blocked;
    }
    if (const int answer = ShowNearHint(*GetGlobalRegion(), flags); answer != Nothing)
    {
        return answer;
    }
    const int answer = GetGlobalRegion()->GetHints().FindHint(flags);
    if (answer != Nothing)
    {
        PutDownItem(flags);
    }
    else if (!(flags & CHintSearch::HintTest))
    {
        CloseGlobalRegion(); // it covers what the hint is about
    }
    return answer;
}

int CBaseEpisod::ShowHintInLevel(int flags)
{
    if (Level->GetRegionOpenState() != CBaseRegion::Open)
    {
        return Blocked;
    }
    if (const int answer = ShowNearHint(*Level, flags); answer != Nothing)
    {
        return answer;
    }
    if (ShowHintOnItem(flags, &CHintSearch::FindCarriedItemHint))
    {
        return Found;
    }
    PutDownItem(flags);
    if (const int answer = Level->GetHints().FindHint(flags); answer != Nothing)
    {
        return answer;
    }
    const bool hasItems = !g_pGamePanel || g_pGamePanel->Shows().Play == SPanelMode::Story;
    if (hasItems && ShowHintOnItem(flags, &CHintSearch::FindHint))
    {
        return Found;
    }
    Level->GetHints().ShowWay(flags);
    return Blocked;
}

// Points at an item of the panel when there is something to do behind it.
bool CBaseEpisod::ShowHintOnItem(int flags, FHintSearch search)
{
    const auto isUseful = [&](CBaseBack* place) {
        return place && place != Level && place != GetGlobalRegion() &&
               (place->GetHints().*search)(flags | CHintSearch::HintTest) == Found;
    };
    const std::vector<SPredmetInfo>& items = TempPlayer.GetCurrentProgress().Predmets;
    const SPredmetInfo* item =
        kvt::FindIf(items, [&](const SPredmetInfo& one) { return isUseful(FindItemRegion(one.Name)); });
    if (!item)
    {
        item = kvt::FindIf(items, [&](const SPredmetInfo& one) { return isUseful(FindItemLevel(one.Name)); });
    }
    if (!item)
    {
        return false;
    }
    if (g_pGamePanel && !(flags & CHintSearch::HintTest))
    {
        g_pGamePanel->HideHintMarkers();
        g_pGamePanel->ShowHintOnItem(item->Name);
    }
    return true;
}

// ---- Items that lead to a place

int CBaseEpisod::FindItemUseInRegions(Str item)
{
    return FindUse(FindItemRegion(item));
}

int CBaseEpisod::FindItemUseInLevels(Str item)
{
    return FindUse(FindItemLevel(item));
}

// ---- What scripts do at the click

bool CBaseEpisod::ClickHintButton()
{
    return State == Playing && std::ranges::all_of(GetViews(), &CBaseBack::IsIdle) && RunAction(L"a_gp_click_hint");
}

void CBaseEpisod::ClickHint()
{
    if (IsChanging()) // the map opens, and shows the place
    {
        return;
    }
    for (CBaseBack* view : GetViews())
    {
        view->RunAction(L"a_click_hint");
    }
}
