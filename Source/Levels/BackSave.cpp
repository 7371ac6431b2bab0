/*
 * Has no storage: saving, clearing and restoring do nothing, a search returns null, and MakeSave
 * returns one static object shared by all indices.
 */
#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

void CBaseBack::ClearBackSave() {}

void CBaseBack::ApplySavedStates() {}

SObjectSaveInfo* CBaseBack::FindSave(int) const
{
    return {};
}

SObjectSaveInfo& CBaseBack::MakeSave(int)
{
    static SObjectSaveInfo Nothing;
    return Nothing;
}

void CBaseBack::SaveEntry(int, std::optional<int> SObjectSaveInfo::*, int) {}
