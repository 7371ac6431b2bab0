#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseBack::FindHint(int)
{
    return {};
}

int CBaseBack::FindSpecialZoneHint(int)
{
    return {};
}

int CBaseBack::FindZoneHint(int)
{
    return {};
}

int CBaseBack::FindExtraHint(int)
{
    return {};
}

int CBaseBack::FindCarriedItemHint(int)
{
    return {};
}

int CBaseBack::UpdateHintTargets(int)
{
    return {};
}

int CBaseBack::FindHintTarget()
{
    return {};
}

int CBaseBack::FindPushHintTarget()
{
    return {};
}

int CBaseBack::CountMouseZones()
{
    return {};
}

bool CBaseBack::QueryZoneResponse(int, const wchar_t*, Str, Str, const SActionQuery*)
{
    return {};
}

bool CBaseBack::CanUseItemOnZone(Str, int, const wchar_t*, Str, Str, bool)
{
    return {};
}

bool CBaseBack::QueryZoneDelAction(int, Str, Str, const SActionQuery*)
{
    return {};
}

bool CBaseBack::QueryPieceDelAction(int, Str, Str, const SActionQuery*)
{
    return {};
}
