#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

void CBaseBack::GetZoneCursor(Str, int) {}

void CBaseBack::RunMouseMoveAction(int, Str, Str, Str) {}

int CBaseBack::RunZoneClick(int, Str, Str, Str)
{
    return {};
}

bool CBaseBack::CollectZoneObject(Str, Str, std::vector<int>&, int, const wchar_t*)
{
    return {};
}

void CBaseBack::OnMouseClick(int, bool, Cursor) {}

void CBaseBack::OnEmptyClick(int, bool, Cursor) {}

bool CBaseBack::MarkSimpleFound(Str, Str, int, bool)
{
    return {};
}

bool CBaseBack::MarkPieceFound(Str, Str, int)
{
    return {};
}
