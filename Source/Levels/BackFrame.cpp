#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseBack::Update(float dt, Cursor cursor)
{
    return kvtgame::CBaseObject::Update(dt, cursor);
}

void CBaseBack::UpdateLogic(float, Cursor) {}

int CBaseBack::UpdateAnimations(float, Cursor)
{
    return {};
}

void CBaseBack::UpdateEntryAnimations(float) {}

int CBaseBack::UpdateObjects(float, Cursor, int)
{
    return {};
}

void CBaseBack::ApplyWorldMatrix() {}

void CBaseBack::UpdateCameraMatrix() {}

void CBaseBack::PauseSounds() {}

void CBaseBack::UnPauseSounds() {}

void CBaseBack::StopSounds() {}

void CBaseBack::PauseAmbientSounds() {}

void CBaseBack::UnPauseAmbientSounds() {}

void CBaseBack::StopAmbientSounds(float) {}

void CBaseBack::StopMusic(float) {}

void CBaseBack::StopAllSounds() {}

void CBaseBack::PauseObjects() {}

void CBaseBack::UnPauseObjects() {}

void CBaseBack::UpdateBackSounds(float) {}

void CBaseBack::AddSound(Str, float, float, bool) {}

void CBaseBack::UpdateObjectSwing(SBackObject&, float) {}

void CBaseBack::UpdateAlphaFades(float, float) {}

void CBaseBack::StartAlphaFade(int, int, float) {}

void CBaseBack::ResetAlphaFades() {}

void CBaseBack::AddZoneSparkle(int, int) {}

void CBaseBack::RemoveZoneSparkle(int) {}

void CBaseBack::UpdateZoneSparkles(float) {}

void CBaseBack::AddZoneHighlight(int, int) {}

void CBaseBack::EndZoneHighlight(int) {}

void CBaseBack::RequestZoneHighlight(int) {}

void CBaseBack::RequestAllZoneHighlights() {}

void CBaseBack::RequestZoneHighlightPulses(int) {}

void CBaseBack::SetZoneHighlightAlpha(float) {}

void CBaseBack::UpdateZoneHighlights(float) {}

void CBaseBack::UpdateSounds(float) {}

void CBaseBack::PollDebugKeys() {}

void CBaseBack::UpdateDebugSelection() {}
