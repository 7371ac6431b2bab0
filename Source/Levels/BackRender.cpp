#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseBack::Render()
{
    return kvtgame::CBaseObject::Render();
}

void CBaseBack::RenderEntries(int) {}

void CBaseBack::RenderEntry(SBackObject&) {}

int CBaseBack::RenderOverlay()
{
    return {};
}

void CBaseBack::SetAlphaAll(float) {}

void CBaseBack::RenderZoneHighlight(const SZoneHighlight&) {}

void CBaseBack::RenderSelectedTriangle() {}

void CBaseBack::RenderCameraObject() {}

void CBaseBack::RenderItemMenu() {}

void CBaseBack::RenderOverlayFade() {}
