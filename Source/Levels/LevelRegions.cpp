#include "Levels/BaseLevel.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseLevel::OpenRegion(Str, const SRegionLook&)
{
    return {};
}

void CBaseLevel::UpdateOpenRegion(float, Cursor) {}

CBaseRegion* CBaseLevel::FindRegion(Str) const
{
    return {};
}

int CBaseLevel::GetRegionOpenState() const
{
    return {};
}

bool CBaseLevel::IsCursorOnRegionCloseButton(Cursor) const
{
    return {};
}

bool CBaseLevel::RegionZoneHasTargets(Str)
{
    return {};
}

void CBaseLevel::RefreshRegionZoneSparkles() {}

bool CBaseLevel::IsInputToRegion() const
{
    return {};
}

bool CBaseLevel::IsRegionMode() const
{
    return {};
}

void CBaseLevel::ForEachRegion(const std::function<void(CBaseRegion&)>&) const {}

void CBaseLevel::ResetPanelHover() {}

std::wstring CBaseLevel::ResolveRegion(Str)
{
    return {};
}

void CBaseLevel::CloseRegionForHint() {}

void CBaseLevel::FinishRegionClose() {}

bool CBaseLevel::HasRegionNothingLeft(CBaseRegion&) const
{
    return {};
}
