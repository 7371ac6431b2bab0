#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

CBaseBack::CBaseBack() : CActionHost(0) {}

CBaseBack::~CBaseBack() = default;

int CBaseBack::InitBack(CBaseEpisod*, CBaseBack*)
{
    return 1;
}

void CBaseBack::ResetBack() {}

int CBaseBack::StartBack(int)
{
    return 1;
}

int CBaseBack::RestoreBack()
{
    return {};
}

void CBaseBack::DecBegCount() {}

void CBaseBack::DecRestCount() {}

void CBaseBack::DecBegCountOf(Str) {}

void CBaseBack::DecRestCountOf(Str) {}

void CBaseBack::ResetVisit() {}

void CBaseBack::TakePanelModels() {}

void CBaseBack::ResetEntries() {}

void CBaseBack::ResetComplexZones() {}

void CBaseBack::HideCollected() {}

void CBaseBack::CheckUnfinishedMiniGame() {}
