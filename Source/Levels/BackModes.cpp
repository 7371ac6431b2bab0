/*
 * Tells what the player may do with the scene right now, and passes new items on to the queue. The
 * checks keep no state of their own: they combine the queue's length and front, the panel, the
 * episode's regions and PauseCount, which OnPause and OnUnPause alter. CanPick builds on
 * CanInteract and adds the stricter conditions.
 */
#include "Levels/BaseBack.h"

#include "Helpers/source/Flurry.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/SceneQueue.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

namespace {

bool IsTalking() // clicks turn the lines of the dialog
{
    return g_pGamePanel && g_pGamePanel->Shows().Frame == SPanelMode::Alone;
}

}

int CBaseBack::GetBlockingMode() const
{
    return Queue->GetFront();
}

void CBaseBack::CloseOverlays()
{
    constexpr int most = 10;
    ClearTips(false);
    // Flushed actions may fill the queue again, so both are emptied in turn. The limit of ten
    // rounds ends even a chain that keeps renewing itself.
    for (int i = 0; i < most && !(Queue->GetLength() == 0 && DelayedActions.empty()); ++i)
    {
        Queue->EndAll();
        FlushDelayedActions(); // may still give an item
    }
    Queue->EndAll();
}

bool CBaseBack::CanInteract() const
{
    return CBaseBack::IsIdle() || IsHintTextShown();
}

bool CBaseBack::IsIdle() const
{
    return Queue->GetLength() == 0;
}

bool CBaseBack::IsItemMenuOpen() const
{
    return GetBlockingMode() == ModeItem;
}

bool CBaseBack::IsRegionMode() const
{
    return GetBlockingMode() == ModeRegion;
}

bool CBaseBack::IsCovered() const
{
    // The global region does not cover itself.
    return Episode && Episode->HasGlobalRegion() && Episode->GetGlobalRegion() != this;
}

CBaseBack& CBaseBack::GetFrontView() const
{
    CBaseBack* front = IsCovered() ? Episode->GetGlobalRegion() : GetShownRegion();
    return front ? *front : const_cast<CBaseBack&>(*this);
}

bool CBaseBack::CanPick() const
{
    // A transition still lets picks through, although the queue is busy.
    const bool free = CanInteract() || GetBlockingMode() == ModeTransition;
    return free && PauseCount == 0 && !IsTalking() && !IsRegionMode();
}

bool CBaseBack::IsSceneFree() const
{
    const bool carrying = g_pGamePanel && !g_pGamePanel->IsCarryingNothing();
    return !carrying && !IsTalking() && !IsRegionMode() && !IsCovered();
}

bool CBaseBack::QueryRegions(Str, const kvtmath::Vec3&)
{
    return false;
}

void CBaseBack::OnPredmetSelected(Str) {}

void CBaseBack::OnPause()
{
    PauseCount++;
}

void CBaseBack::OnUnPause()
{
    // Pauses nest, and a surplus call stays at 0, so that the next OnPause still counts.
    PauseCount = std::max(0, PauseCount - 1);
}

bool CBaseBack::AddPredmet(Str name, int count, int total)
{
    ReportName("AddPredmet", name);
    // LastPredmet changes only if the queue takes the item.
    if (!Queue->AddItem(name, count, total))
    {
        return false;
    }
    TempPlayer.LastPredmet = name;
    return true;
}

// ---- Values of scripts

float CBaseBack::GetNamedValue(Str name) const
{
    const float* value = kvt::Lookup(NamedValues, name);
    return value ? *value : -1;
}
