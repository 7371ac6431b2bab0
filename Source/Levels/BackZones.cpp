#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

const SBackZone* CBaseBack::FindZoneEx(Str, Str) const
{
    return {};
}

const SBackComplexZone* CBaseBack::FindComplexZoneEx(Str, Str) const
{
    return {};
}

const SBackZone* CBaseBack::FindZoneByObjectEx(int) const
{
    return {};
}

const SBackComplexZone* CBaseBack::FindComplexZoneByObjectEx(int) const
{
    return {};
}

bool CBaseBack::IsComplexPieceState(Str, Str, int) const
{
    return {};
}

int CBaseBack::EnableZone(Str, Str, Str, int)
{
    return {};
}

int CBaseBack::EnableComplexZone(Str, Str, Str, int)
{
    return {};
}

void CBaseBack::ShowSimpleZone(Str, Str, int, Str) {}

void CBaseBack::ShowComplexZone(Str, Str, int, Str) {}

void CBaseBack::UseLupa(Str, Str) {}

void CBaseBack::OpenPushZone(Str, Str, int) {}

void CBaseBack::ClosePushZone(Str, Str) {}

bool CBaseBack::IsComplexZoneActive(Str, Str) const
{
    return {};
}

void CBaseBack::AddComplexZonePieces(Str, SLogicComplexObject&) {}

void CBaseBack::UpdatePushZones() {}

int CBaseBack::UpdatePortals()
{
    return {};
}

void CBaseBack::ActivateZoneByKind(Str, Str) {}

void CBaseBack::ResetZoneEntry(Str, Str) {}

void CBaseBack::SyncHogList() {}

void CBaseBack::ApplyZoneStates(bool) {}

void CBaseBack::SetEntryZoneState(int, int) {}

const std::vector<SBackZone>& CBaseBack::GetZones(std::wstring_view) const
{
    static const std::vector<SBackZone> Nothing;
    return Nothing;
}

const std::vector<SBackComplexZone>& CBaseBack::GetComplexZones(std::wstring_view) const
{
    static const std::vector<SBackComplexZone> Nothing;
    return Nothing;
}
