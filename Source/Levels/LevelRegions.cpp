#include "Levels/BaseLevel.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/SceneKit/Pointer.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const wchar_t* Region = L"region";

}

CBaseRegion* CBaseLevel::FindRegion(Str name) const
{
    const auto region = Regions.find(name);
    return region == Regions.end() ? nullptr : region->second;
}

void CBaseLevel::ForEachRegion(const std::function<void(CBaseRegion&)>& call) const
{
    for (const auto& [name, region] : Regions)
    {
        call(*region);
    }
}

bool CBaseLevel::AnyRegion(const std::function<bool(CBaseRegion&)>& question) const
{
    return std::ranges::any_of(Regions, [&](const auto& region) { return question(*region.second); });
}

CBaseRegion* CBaseLevel::GetShownRegion() const
{
    return IsRegionMode() ? CurrentRegion : nullptr;
}

CBaseRegion* CBaseLevel::GetOpenRegion() const
{
    return GetBlockingMode() == ModeRegion ? CurrentRegion : nullptr;
}

int CBaseLevel::GetRegionOpenState() const
{
    return CurrentRegion ? CurrentRegion->GetOpenState() : 0;
}

bool CBaseLevel::IsCursorOnRegionCloseButton(Cursor cursor) const
{
    return CurrentRegion && CurrentRegion->IsCursorOnCloseButton(cursor);
}

bool CBaseLevel::IsInputToRegion() const
{
    if (GetOpenRegion())
    {
        return true;
    }
    const int mode = g_pGamePanel ? g_pGamePanel->GetMode() : CGamePanel::Push;
    return mode != CGamePanel::Minigame && mode != CGamePanel::MinigamePush && HasPendingRunAction();
}

// ---- Opening. A script names the close-up; it opens when the scene's mode for it begins.

int CBaseLevel::OpenRegion(Str name, const SRegionLook& look)
{
    CBaseRegion* region = FindRegion(name);
    if (CurrentRegion || !region)
    {
        return 0;
    }
    CurrentRegion = region;
    region->Load(KVT_LM_GEOMETRY);
    region->SetZoneName(PendingRegionZone);
    region->SetClosable(look.Closable);
    region->SetShowFrame(look.ShowFrame);
    region->SetRenderOwner(look.RenderOwner);
    const SBackZone* zone = look.FromZone ? FindZoneEx(Region, PendingRegionZone) : nullptr;
    if (const kvtgame::CTriangleObject3D* mesh = zone ? Entries[size_t(zone->EntryIndex)].Triangle.get() : nullptr)
    {
        region->SetClosePoint(kvtmath::Transform(kvtmath::Vec3{}, mesh->GetTempMatrix3D())); // where the player sees it
    }
    CBaseRegion::ClearPlayersHand();
    return 1;
}

void CBaseLevel::StartModeAnimation()
{
    if (GetBlockingMode() != ModeRegion)
    {
        CBaseBack::StartModeAnimation();
        return;
    }
    if (!CurrentRegion || !CurrentRegion->StartBack(StartFull))
    {
        PopMode();
        return;
    }
    if (kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2())
    {
        mouse->Drop(Mouse::Left, Mouse::Pressed); // the click that opened it must not reach what lies in it
        mouse->Drop(Mouse::Left, Mouse::Released);
    }
    StartBackFade(CBaseRegion::BackDimming);
}

// ---- The open close-up

void CBaseLevel::UpdateOpenRegion(float dt, Cursor cursor)
{
    if (!IsRegionMode())
    {
        return;
    }
    if (!CurrentRegion)
    {
        PopMode();
        return;
    }
    if (GetBlockingMode() != ModeRegion)
    {
        if (!CurrentRegion->UpdateOpenClose(dt, cursor))
        {
            PopMode();
        }
        return;
    }

    const int answer = CurrentRegion->Update(dt, cursor);
    if (answer != CBaseRegion::Stay)
    {
        RefreshRegionZoneSparkles();
    }
    switch (answer)
    {
    case CBaseRegion::Close:
        BeginRegionClose(0, ModeRegionCloses);
        break;
    case CBaseRegion::Finished:
        BeginRegionClose(CBaseRegion::FinishDelay, ModeRegionFinished);
        break;
    case CBaseRegion::CloseAtOnce:
        PopMode();
        break;
    default:
        break;
    }
}

bool CBaseLevel::BeginRegionClose(float delay, int mode)
{
    if (!GetOpenRegion() || !CurrentRegion->StartClose(delay))
    {
        return false;
    }
    EndBackFade(delay);
    ModeStack.front() = mode;
    return true;
}

// ---- The end, however it came about: closed, left at once, or gone with the scene

void CBaseLevel::OnModeLeave(bool early)
{
    if (!IsRegionMode())
    {
        CBaseBack::OnModeLeave(early);
        return;
    }
    BackFade.Hide();
    if (!CurrentRegion || !CurrentRegion->IsOpened()) // it has still waited for its turn
    {
        CurrentRegion = nullptr;
        return;
    }
    CurrentRegion->CloseNow();
    FinishRegionClose(GetBlockingMode() == ModeRegionFinished || (early && CurrentRegion->HasNothingLeft()));
}

void CBaseLevel::FinishRegionClose(bool finished)
{
    CBaseRegion& region = *std::exchange(CurrentRegion, nullptr);
    region.LetGo();
    region.UnLoad(KVT_LM_GEOMETRY); // its pictures stay while the scene does: she may look again
    RunBackAction(L"close_region_" + region.GetName());
    if (finished && Episode && !region.GetZoneName().empty())
    {
        Episode->SetLogicComplete(Region, region.GetZoneName());
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->ClearFloatingTexts();
    }
}

// ---- "region" zones: they sparkle while something is left behind them

std::wstring CBaseLevel::ResolveRegion(Str zone)
{
    ResolvedRegionName.clear();
    RunAction(L"mc_region_" + zone, RunType::Resolve);
    if (ResolvedRegionName.empty())
    {
        RunAction(L"del_region_" + zone, RunType::Resolve);
    }
    return ResolvedRegionName;
}

bool CBaseLevel::RegionZoneHasTargets(Str zone)
{
    CBaseRegion* region = FindRegion(ResolveRegion(zone));
    return region && region->CountTargets() > 0;
}

void CBaseLevel::RefreshRegionZoneSparkles()
{
    for (const SBackZone& zone : GetZones(Region))
    {
        const SLogicSimpleObject* object = CurrentLogic().FindLogicValue(Region, zone.Name);
        if (object && object->State == ZoneActive && object->TipsText.empty() && !RegionZoneHasTargets(zone.Name))
        {
            RemoveZoneSparkle(zone.EntryIndex);
        }
    }
}
