#include "Levels/BaseLevel.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

bool CBaseLevel::IsObjectUpdateIn(Str, Str) const
{
    return {};
}

bool CBaseLevel::IsObjectVisibleIn(Str, Str) const
{
    return {};
}

bool CBaseLevel::IsObjectOpenIn(Str, Str) const
{
    return {};
}

void CBaseLevel::SetObjectUpdateIn(Str, Str, int) {}

void CBaseLevel::SetObjectRender2DIn(Str, Str, int) {}

void CBaseLevel::SetObjectLayerIn(Str, Str, int) {}

void CBaseLevel::SetObjectVisibleIn(Str, Str, int, Str) {}

void CBaseLevel::SetObjectOpenIn(Str, Str, int) {}

void CBaseLevel::SetObjectsVisibleByPatternIn(Str, Str, int, Str, int, int) {}

void CBaseLevel::SetObjectsOpenByPatternIn(Str, Str, int, int, int) {}

int CBaseLevel::FindOpenObject(Str) const
{
    return {};
}

void CBaseLevel::SetObjectUpdateEverywhere(Str name, int value)
{
    CBaseBack::SetObjectUpdateEverywhere(name, value);
}

bool CBaseLevel::IsObjectUpdateAnywhere(Str name) const
{
    return CBaseBack::IsObjectUpdateAnywhere(name);
}

int CBaseLevel::EnableZone(Str kind, Str name, Str cameraWord, int pickAlways)
{
    return CBaseBack::EnableZone(kind, name, cameraWord, pickAlways);
}

int CBaseLevel::EnableComplexZone(Str kind, Str name, Str cameraWord, int pickAlways)
{
    return CBaseBack::EnableComplexZone(kind, name, cameraWord, pickAlways);
}

void CBaseLevel::ShowSimpleZone(Str kind, Str name, int value, Str cameraWord)
{
    CBaseBack::ShowSimpleZone(kind, name, value, cameraWord);
}

void CBaseLevel::ShowComplexZone(Str kind, Str name, int value, Str cameraWord)
{
    CBaseBack::ShowComplexZone(kind, name, value, cameraWord);
}

void CBaseLevel::UseLupa(Str kind, Str name)
{
    CBaseBack::UseLupa(kind, name);
}

void CBaseLevel::OpenPushZone(Str kind, Str name, int piece)
{
    CBaseBack::OpenPushZone(kind, name, piece);
}

void CBaseLevel::ClosePushZone(Str kind, Str name)
{
    CBaseBack::ClosePushZone(kind, name);
}

bool CBaseLevel::IsComplexZoneActive(Str kind, Str name) const
{
    return CBaseBack::IsComplexZoneActive(kind, name);
}

void CBaseLevel::AddComplexZonePieces(Str kind, SLogicComplexObject& object)
{
    CBaseBack::AddComplexZonePieces(kind, object);
}

void CBaseLevel::UpdatePushZones()
{
    CBaseBack::UpdatePushZones();
}

void CBaseLevel::OnPredmetSelected(Str item)
{
    CBaseBack::OnPredmetSelected(item);
}

bool CBaseLevel::QueryRegions(Str item, const kvtmath::Vec3& point)
{
    return CBaseBack::QueryRegions(item, point);
}

void CBaseLevel::DecBegCountOf(Str region)
{
    CBaseBack::DecBegCountOf(region);
}

void CBaseLevel::DecRestCountOf(Str region)
{
    CBaseBack::DecRestCountOf(region);
}

void CBaseLevel::StartModeAnimation()
{
    CBaseBack::StartModeAnimation();
}

void CBaseLevel::OnModeLeave(bool early)
{
    CBaseBack::OnModeLeave(early);
}

bool CBaseLevel::CanInteract() const
{
    return CBaseBack::CanInteract();
}

bool CBaseLevel::IsIdle() const
{
    return CBaseBack::IsIdle();
}

bool CBaseLevel::IsItemMenuOpen() const
{
    return CBaseBack::IsItemMenuOpen();
}

bool CBaseLevel::AddPredmet(Str name, int count, int total)
{
    return CBaseBack::AddPredmet(name, count, total);
}

float CBaseLevel::GetNamedValue(Str name) const
{
    return CBaseBack::GetNamedValue(name);
}

void CBaseLevel::OnPause()
{
    CBaseBack::OnPause();
}

void CBaseLevel::OnUnPause()
{
    CBaseBack::OnUnPause();
}

void CBaseLevel::PauseSounds()
{
    CBaseBack::PauseSounds();
}

void CBaseLevel::UnPauseSounds()
{
    CBaseBack::UnPauseSounds();
}

void CBaseLevel::StopSounds()
{
    CBaseBack::StopSounds();
}

void CBaseLevel::PauseAmbientSounds()
{
    CBaseBack::PauseAmbientSounds();
}

void CBaseLevel::UnPauseAmbientSounds()
{
    CBaseBack::UnPauseAmbientSounds();
}

void CBaseLevel::StopAmbientSounds(float fade)
{
    CBaseBack::StopAmbientSounds(fade);
}

void CBaseLevel::StopMusic(float fade)
{
    CBaseBack::StopMusic(fade);
}

void CBaseLevel::StopAllSounds()
{
    CBaseBack::StopAllSounds();
}

void CBaseLevel::PauseObjects()
{
    CBaseBack::PauseObjects();
}

void CBaseLevel::UnPauseObjects()
{
    CBaseBack::UnPauseObjects();
}

void CBaseLevel::UpdateBackSounds(float dt)
{
    CBaseBack::UpdateBackSounds(dt);
}

void CBaseLevel::GetZoneCursor(Str kind, int entry)
{
    CBaseBack::GetZoneCursor(kind, entry);
}

void CBaseLevel::RunMouseMoveAction(int entry, Str zoneClass, Str kind, Str zone)
{
    CBaseBack::RunMouseMoveAction(entry, zoneClass, kind, zone);
}

int CBaseLevel::RunZoneClick(int entry, Str zoneClass, Str kind, Str zone)
{
    return CBaseBack::RunZoneClick(entry, zoneClass, kind, zone);
}

void CBaseLevel::ActivateZoneByKind(Str kind, Str zone)
{
    CBaseBack::ActivateZoneByKind(kind, zone);
}

bool CBaseLevel::CollectZoneObject(Str kind, Str zone, std::vector<int>& list, int entry, const wchar_t* targetKind)
{
    return CBaseBack::CollectZoneObject(kind, zone, list, entry, targetKind);
}
