#include "Levels/BaseLevel.h"

#include "Interface/Panel/GamePanel.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Input/InputMouseWinPC.h"

namespace {

constexpr const wchar_t* Region = L"region";
constexpr float BackDimming = 0.7f;
constexpr float FinishDelay = 1; // seconds in which the player sees what she has done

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

CBaseRegion* CBaseLevel::GetShownRegion() const
{
    const int mode = GetBlockingMode();
    return mode == ModeRegion || mode == ModeRegionCloses || mode == ModeRegionFinished ? CurrentRegion : nullptr;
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
    if (GetBlockingMode() == ModeRegion && CurrentRegion)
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
    if (g_pGamePanel)
    {
        if (g_pGamePanel->IsCarryingActiveItem())
        {
            g_pGamePanel->ReturnCarriedItem(1);
        }
        g_pGamePanel->StopHintParticles();
    }
    return 1;
}

void CBaseLevel::StartModeAnimation()
{
    if (GetBlockingMode() != ModeRegion)
    {
        CBaseBack::StartModeAnimation();
        return;
    }
    if (!CurrentRegion || !CurrentRegion->StartBack(1))
    {
        PopMode();
        return;
    }
    if (kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2())
    {
        mouse->Drop(0, 1); // the click that opened it must not reach what lies in it
        mouse->Drop(0, 4);
    }
    StartBackFade(BackDimming);
}

// ---- The open close-up

void CBaseLevel::UpdateOpenRegion(float dt, Cursor cursor)
{
    const int mode = GetBlockingMode();
    if (mode != ModeRegion && mode != ModeRegionCloses && mode != ModeRegionFinished)
    {
        return;
    }
    if (!CurrentRegion)
    {
        PopMode();
        return;
    }
    if (mode != ModeRegion)
    {
        if (!CurrentRegion->UpdateOpenClose(dt, cursor))
        {
            CBaseRegion* closed = CurrentRegion;
            FinishRegionClose();
            closed->UnLoad(KVT_LM_GEOMETRY | KVT_LM_TEXTURES);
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
        BeginRegionClose(FinishDelay, ModeRegionFinished);
        break;
    case CBaseRegion::CloseAtOnce:
        BackFade.Hide();
        PopMode();
        break;
    default:
        break;
    }
}

bool CBaseLevel::BeginRegionClose(float delay, int mode)
{
    if (GetBlockingMode() != ModeRegion || !CurrentRegion || !CurrentRegion->StartClose(delay))
    {
        return false;
    }
    CurrentRegion->StopAmbientSounds(0);
    CurrentRegion->StopMusic(0);
    EndBackFade(delay);
    ModeStack.front() = mode;
    return true;
}

bool CBaseLevel::CloseRegionForHint()
{
    return CurrentRegion && CurrentRegion->FlushDeferredActions() && BeginRegionClose(0, ModeRegionCloses);
}

// ---- The end, however it came about: closed, left at once, or gone with the scene

void CBaseLevel::OnModeLeave(bool early)
{
    const int mode = GetBlockingMode();
    if (mode != ModeRegion && mode != ModeRegionCloses && mode != ModeRegionFinished)
    {
        CBaseBack::OnModeLeave(early);
        return;
    }
    if (CurrentRegion && CurrentRegion->IsOpened())
    {
        CurrentRegion->CloseNow();
        FinishRegionClose();
    }
    CurrentRegion = nullptr;
}

void CBaseLevel::FinishRegionClose()
{
    CBaseRegion& region = *CurrentRegion;
    const bool finished = GetBlockingMode() == ModeRegionFinished;
    region.LetGo();
    RunBackAction(L"close_region_" + region.GetName());
    if (Episode && !region.GetZoneName().empty() && (finished || HasRegionNothingLeft(region)))
    {
        Episode->SetLogicComplete(Region, region.GetZoneName());
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->ClearFloatingTexts();
    }
    CurrentRegion = nullptr;
}

bool CBaseLevel::HasRegionNothingLeft(CBaseRegion& region) const
{
    return CurrentLogic().IsSubRegionDone(GetName(), region.GetName()) &&
           region.CountMouseZones() + region.FindPushHintTarget() + region.FindHintTarget() == 0;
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
    return region && region->CountMouseZones() + region->UpdateHintTargets(1) + region->FindPushHintTarget() > 0;
}

void CBaseLevel::RefreshRegionZoneSparkles()
{
    for (const SBackZone& zone : GetZones(Region))
    {
        const SLogicSimpleObject* object = CurrentLogic().FindLogicValue(Region, zone.Name);
        if (object && object->State == 1 && object->TipsText.empty() && !RegionZoneHasTargets(zone.Name))
        {
            RemoveZoneSparkle(zone.EntryIndex);
        }
    }
}
