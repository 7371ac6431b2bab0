#include "Levels/BaseBack.h"

#include "Helpers/source/Flurry.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/HintMenu.h"
#include "Interface/Windows/PredmetMenu.h"
#include "Levels/Parts/BackTips.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float TransitionTime = 5; // seconds in which the player can go through

bool IsTalking() // clicks turn the lines of the dialog
{
    return g_pGamePanel && g_pGamePanel->Shows().Frame == SPanelMode::Alone;
}

// An empty queue gives an empty element.
template <class T> T TakeFront(std::vector<T>& queue)
{
    if (queue.empty())
    {
        return {};
    }
    T front = std::move(queue.front());
    queue.erase(queue.begin());
    return front;
}

}

// ---- The queue

// A mode that stays although nothing ends it would lock the player out of the scene. So each ends by what it waits for
// and not by an event that might be missed, and one that has nothing to do ends at once.

void CBaseBack::PushMode(int mode)
{
    if (mode == ModeTransition && !ModeStack.empty() && ModeStack.back() == ModeTransition)
    {
        return;
    }
    ModeStack.push_back(mode);
    if (ModeStack.size() == 1 && IsOpened())
    {
        StartModeAnimation();
    }
}

void CBaseBack::PopMode()
{
    if (ModeStack.empty())
    {
        return;
    }
    LeaveMode(false);
    if (!ModeStack.empty())
    {
        StartModeAnimation();
    }
}

void CBaseBack::LeaveMode(bool early)
{
    OnModeLeave(early);
    TakeFront(ModeStack);
}

void CBaseBack::CloseAllModes()
{
    // What they cause may bring further ones; a wait that starts itself again must not hold us here.
    constexpr int most = 100;
    for (int i = 0; i < most && !ModeStack.empty(); ++i)
    {
        LeaveMode(true);
    }
    ModeStack.clear();
    Waits.clear();
    ReceivedItems.clear();
    CameraSteps.clear();
}

void CBaseBack::CloseOverlays()
{
    constexpr int most = 10;
    ClearTips(false);
    for (int i = 0; i < most && !(ModeStack.empty() && DelayedActions.empty()); ++i)
    {
        CloseAllModes();
        FlushDelayedActions(); // may still give an item
    }
    CloseAllModes();
}

void CBaseBack::StartModeAnimation()
{
    Tips->ForgetRefusal();
    if (!ModeStack.empty() && !StartMode(ModeStack.front()))
    {
        PopMode();
    }
}

bool CBaseBack::StartMode(int mode)
{
    switch (mode)
    {
    case ModeCamera:
        return StartCameraStep();
    case ModeWait:
        return !Waits.empty();
    case ModeItem:
        return g_pGamePanel && !ReceivedItems.empty() &&
               g_pGamePanel->ShowReceivedItem(ReceivedItems.front().Name, ReceivedItems.front().Count);
    case ModeTransition:
        TransitionTimer = TransitionTime;
        return Travel.GetState() != CCameraTravel::Idle;
    case ModeOverlayComes:
        Overlay.Start();
        return Overlay.IsMoving();
    case ModeOverlayGoes:
        Overlay.End();
        return Overlay.IsMoving();
    case ModeHintText:
        PlaySound(L"I_Poyavlenie_hinta");
        return true;
    default:
        return false;
    }
}

void CBaseBack::OnModeLeave(bool early)
{
    switch (GetBlockingMode())
    {
    case ModeCamera:
        TakeFront(CameraSteps);
        [[fallthrough]];
    case ModeTransition:
        if (early)
        {
            EndTravelNow();
        }
        break;
    case ModeOverlayGoes:
        Overlay.Hide(); // also when its turn has never come
        break;
    case ModeWait:
        if (const SWait wait = TakeFront(Waits); early && !wait.ActionName.empty())
        {
            RunAction(wait.ActionName, RunType::Replay);
        }
        break;
    case ModeItem:
        PlaceReceivedItem({}); // its window could not tell the player
        TakeFront(ReceivedItems);
        break;
    case ModeHintText:
        HintTextName.clear();
        if (HintBox)
        {
            HintBox->CloseMessage(true, 0);
        }
        break;
    default:
        break;
    }
}

// ---- What the player may do meanwhile

bool CBaseBack::CanInteract() const
{
    return ModeStack.empty() || IsHintTextShown();
}

bool CBaseBack::IsIdle() const
{
    return ModeStack.empty();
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
    return Episode && Episode->HasGlobalRegion() && Episode->GetGlobalRegion() != this;
}

CBaseBack& CBaseBack::GetFrontView() const
{
    CBaseBack* front = IsCovered() ? Episode->GetGlobalRegion() : GetShownRegion();
    return front ? *front : const_cast<CBaseBack&>(*this);
}

bool CBaseBack::CanPick() const
{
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
    PauseCount = std::max(0, PauseCount - 1);
}

// ---- Overlay, waits, received items

void CBaseBack::UpdateOverlayFade(float dt)
{
    const int mode = GetBlockingMode();
    Overlay.Update(dt);
    if ((mode == ModeOverlayComes || mode == ModeOverlayGoes) && !Overlay.IsMoving())
    {
        PopMode();
    }
}

void CBaseBack::StartWait(int milliseconds, Str actionName)
{
    Waits.push_back({actionName, float(milliseconds) / 1000});
    PushMode(ModeWait);
}

bool CBaseBack::HasWaitWithAction() const
{
    return std::ranges::any_of(Waits, [](const SWait& wait) { return !wait.ActionName.empty(); });
}

void CBaseBack::UpdateWait(float dt)
{
    if (GetBlockingMode() != ModeWait)
    {
        return;
    }
    if (!Waits.empty())
    {
        Waits.front().Rest -= dt;
        if (Waits.front().Rest > 0)
        {
            return;
        }
        const std::wstring name = std::exchange(Waits.front().ActionName, {});
        if (!name.empty())
        {
            RunAction(name);
        }
    }
    PopMode();
}

bool CBaseBack::AddPredmet(Str name, int count, int total)
{
    ReportName("AddPredmet", name);
    if (kvt::Find(ReceivedItems, name, &SPredmetInfo::Name) && count <= 0 && total <= 0)
    {
        return false;
    }
    TempPlayer.LastPredmet = name;
    ReceivedItems.push_back({{name, count, total}});
    PushMode(ModeItem);
    return true;
}

void CBaseBack::UpdateItemMenu(float dt, Cursor cursor)
{
    if (GetBlockingMode() != ModeItem)
    {
        return;
    }
    const int answer = g_pGamePanel ? g_pGamePanel->UpdatePredmetMenu(dt, cursor) : CPredmetMenu::Gone;
    if (answer == CPredmetMenu::Dismissed)
    {
        PlaceReceivedItem(L"p_menu"); // flies from there to its place
    }
    else if (answer == CPredmetMenu::Gone)
    {
        PopMode();
    }
}

void CBaseBack::PlaceReceivedItem(Str origin)
{
    if (ReceivedItems.empty() || ReceivedItems.front().Placed || !Episode)
    {
        return;
    }
    ReceivedItems.front().Placed = true;
    const SPredmetInfo item = ReceivedItems.front();
    Episode->PlacePredmet(item.Name, item.Count, item.Total, origin);
}

// ---- Values of scripts

float CBaseBack::GetNamedValue(Str name) const
{
    const float* value = kvt::Lookup(NamedValues, name);
    return value ? *value : -1;
}
