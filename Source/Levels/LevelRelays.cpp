#include "Levels/BaseLevel.h"

#include "Regions/BaseRegion.h"

// Most of what scripts, story and panel do to a scene also concerns its close-ups, open or closed.

// ---- One of them by name: the scene itself, or a close-up of it. An unknown name means nobody.

const CBaseBack* CBaseLevel::Choose(Str region) const
{
    const CBaseBack* found = CBaseBack::Choose(region);
    return found ? found : FindRegion(region);
}

// ---- All of them

void CBaseLevel::ClearBackSave()
{
    ForEachRegion([](CBaseRegion& region) { region.ClearBackSave(); });
    CBaseBack::ClearBackSave();
}

void CBaseLevel::SetObjectUpdateEverywhere(Str name, int value)
{
    SetObjectUpdate(name, value);
    ForEachRegion([&](CBaseRegion& region) { region.SetObjectUpdate(name, value); });
}

void CBaseLevel::OnPredmetSelected(Str item)
{
    ForEachRegion([&](CBaseRegion& region) { region.OnPredmetSelected(item); });
}

// ---- Any of them

bool CBaseLevel::QueryRegions(Str item, const kvtmath::Vec3& point)
{
    return AnyRegion([&](CBaseRegion& region) { return region.QueryRegions(item, point); });
}

int CBaseLevel::FindOpenObject(Str name) const
{
    constexpr int here = 1, inRegion = 2;
    if (IsObjectOpen(name))
    {
        return here;
    }
    return AnyRegion([&](const CBaseRegion& region) { return region.IsObjectOpen(name); }) ? inRegion : 0;
}

// ---- While a close-up is open it answers for the scene

bool CBaseLevel::CanInteract() const
{
    const CBaseRegion* region = GetShownRegion();
    return region ? region->CanInteract() : CBaseBack::CanInteract();
}

bool CBaseLevel::IsIdle() const
{
    const CBaseRegion* region = GetOpenRegion();
    return region ? region->IsIdle() : CBaseBack::IsIdle();
}

bool CBaseLevel::IsItemMenuOpen() const
{
    const CBaseRegion* region = GetOpenRegion();
    return region ? region->IsItemMenuOpen() : CBaseBack::IsItemMenuOpen();
}

// What a close-up gives as it closes is shown when it has gone.
bool CBaseLevel::AddPredmet(Str name, int count, int total)
{
    CBaseRegion* region = GetOpenRegion();
    return region ? region->AddPredmet(name, count, total) : CBaseBack::AddPredmet(name, count, total);
}

float CBaseLevel::GetNamedValue(Str name) const
{
    constexpr float none = -0.5f;
    const CBaseRegion* region = GetOpenRegion();
    const float value = region ? region->GetNamedValue(name) : none;
    return value > none ? value : CBaseBack::GetNamedValue(name);
}

// ---- Pauses reach the open close-up

void CBaseLevel::OnPause()
{
    CBaseBack::OnPause();
    if (CBaseRegion* region = Host.Get())
    {
        region->OnPause();
    }
}

void CBaseLevel::OnUnPause()
{
    CBaseBack::OnUnPause();
    if (CBaseRegion* region = Host.Get())
    {
        region->OnUnPause();
    }
}
