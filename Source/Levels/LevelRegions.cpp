#include "Levels/BaseLevel.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Gui/MouseCursor.h"

#include <algorithm>

CBaseRegion* CBaseLevel::FindRegion(Str name) const
{
    CBaseRegion* const* region = kvt::Lookup(Regions, name);
    return region ? *region : nullptr;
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
    return IsRegionMode() ? Host.Get() : nullptr;
}

CBaseRegion* CBaseLevel::GetOpenRegion() const
{
    return Host.IsClosing() ? nullptr : GetShownRegion();
}

int CBaseLevel::GetRegionOpenState() const
{
    return IsRegionOpen() ? Host.Get()->GetOpenState() : CBaseRegion::Open;
}

bool CBaseLevel::IsInputToRegion() const
{
    if (GetOpenRegion())
    {
        return true;
    }
    return !(g_pGamePanel && g_pGamePanel->Shows().Play == SPanelMode::Solve) && HasPendingRunAction();
}

// ---- Opening. A script names the close-up; it opens when the scene's mode for it begins.

void CBaseLevel::RunRegion(const SBackAction& action)
{
    CRegionHost::SLook look{.Zone = action.par2,
                            .Closable = action.par_i1 == 0,
                            .ShowFrame = action.par_i2 != 1,
                            .RenderOwner = action.par_i3 == 1};
    const SBackZone* zone = Zones->FindZoneEx(EZoneKind::Region, look.Zone);
    if (const kvtgame::CTriangleObject3D* mesh = zone ? Entries[zone->EntryIndex].Triangle.get() : nullptr)
    {
        look.From = kvtmath::Transform(kvtmath::Vec3{}, mesh->GetTempMatrix3D()); // where the player sees it
    }
    if (look.Zone.empty() && kvt::EqualNoCase(ClickedRegion.Region, action.par1))
    {
        look.Zone = ClickedRegion.Zone;
    }
    OpenRegion(action.par1, look);
}

int CBaseLevel::OpenRegion(Str name, const CRegionHost::SLook& look)
{
    CBaseRegion* region = FindRegion(name);
    if (IsRegionOpen() || !region || Life != ELife::Shown)
    {
        return 0;
    }
    Host.Take(*region, look);
    AddRegionMode();
    return 1;
}

// ---- The open close-up, from the wish to open it until it has gone

struct CBaseLevel::SRegionMode : CSceneMode
{
    explicit SRegionMode(CBaseLevel& level) : CSceneMode(ModeRegion), Level(level) {}
    bool Start() override
    {
        if (Level.IsRegionOpen() && Level.Host.Get()->IsOpened())
        {
            return true; // it was open when the game was saved
        }
        const bool opens = Level.Host.Start();
        if (opens)
        {
            Level.Dimmer.Start(CBaseRegion::BackDimming);
        }
        return opens;
    }
    bool Update(float dt, Cursor cursor) override
    {
        const bool wasClosing = Level.Host.IsClosing();
        const bool stays = Level.Host.Update(dt, cursor);
        if (stays && !wasClosing && Level.Host.IsClosing())
        {
            Level.OnRegionCloses();
        }
        return stays;
    }
    void End(bool early) override { Level.EndRegion(early); }

    CBaseLevel& Level;
};

void CBaseLevel::AddRegionMode()
{
    Queue->Add(std::make_shared<SRegionMode>(*this));
}

void CBaseLevel::OnRegionCloses()
{
    Dimmer.End(Host.Get()->GetCloseDelay());
    LateClicks.Button = Host.Get()->GetCloseButtonPlace();
    RefreshRegionZoneSparkles();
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
        if (closes && Queue->GetLength() > 1)
        {
            return; // closing it has set something off, which she is to see first, too
        }
    }
    CBaseBack::ShowHint(entry, target, marker, hideFirst);
}

// ---- The end, however it came about: closed, left at once, or gone with the scene

void CBaseLevel::EndRegion(bool early)
{
    Dimmer.Hide();
    const std::optional<CRegionHost::SGone> gone = Host.End(early);
    if (!gone)
    {
        return;
    }
    RunBackAction(L"close_region_" + gone->Name);
    if (gone->Finished)
    {
        LateClicks.Age = 0;
    }
    if (gone->Finished && Episode && !gone->Zone.empty())
    {
        Episode->SetLogicComplete(ToWord(EZoneKind::Region), gone->Zone);
    }
    if (!early)
    {
        RefreshRegionZoneSparkles();
    }
}

bool CBaseLevel::IsLateClick(Cursor cursor) const
{
    constexpr float buttonSize = 50, onTheWay = 1; // units; seconds: it is small, and takes longer to aim at
    return cursor && LateClicks.Age < onTheWay && LateClicks.Button && !Host.Get() &&
           kvtmath::Distance2D(*LateClicks.Button, cursor->GetPosition3D()) < buttonSize;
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
    // A puzzle has no other zone than its hint.
    return region && (region->GetHints().HasHintTargetOfKind(EZoneKind::Hint) || region->GetHints().IsWorkLeft());
}

void CBaseLevel::RefreshRegionZoneSparkles()
{
    for (const SBackZone& zone : Zones->GetSimple(EZoneKind::Region))
    {
        const SLogicSimpleObject* object = CurrentLogic().FindLogicValue(ToWord(EZoneKind::Region), zone.Name);
        if (object && object->State == ZoneActive && object->TipsText.empty() && !RegionZoneHasTargets(zone.Name))
        {
            Sparkles->RemoveZoneSparkle(zone.EntryIndex);
        }
    }
}
