#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

void CBaseBack::ShowTipText(Str) {}

void CBaseBack::ShowTip(Str, Str, const wchar_t*) {}

void CBaseBack::ShowTipRaw(Str) {}

void CBaseBack::ShowItemCountTip(Str, bool, bool) {}

void CBaseBack::ClearTips(bool) {}

int CBaseBack::ShowHintText(Str)
{
    return {};
}

void CBaseBack::HideHintText(Str) {}

void CBaseBack::UpdateHintText(float, Cursor) {}

void CBaseBack::UpdateHintAppearance() {}

void CBaseBack::RenderHintText() {}
