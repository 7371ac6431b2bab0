#include "Levels/BaseLevel.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseLevel::UpdatePortals()
{
    return CBaseBack::UpdatePortals();
}

void CBaseLevel::AddPortalEntry(int) {}

void CBaseLevel::RemovePortalEntry(int) {}

void CBaseLevel::MarkPortalEntry(int) {}

void CBaseLevel::ClearPortalMarks() {}

void CBaseLevel::FindPortalCaps() {}

bool CBaseLevel::TakeStandardPortalShape(SBackObject&, Str)
{
    return {};
}

void CBaseLevel::ReturnThroughPortal() {}

void CBaseLevel::LeaveThroughPortal(int, Str, Str) {}

kvtgame::CTriangleObject3D* g_pPortalTriangle = nullptr;
std::wstring g_OpenPortalName;
