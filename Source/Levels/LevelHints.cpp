#include "Levels/BaseLevel.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

void CBaseLevel::ShowHint(int entry, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst)
{
    CBaseBack::ShowHint(entry, target, marker, hideFirst);
}

int CBaseLevel::FindHint(int flags)
{
    return CBaseBack::FindHint(flags);
}

int CBaseLevel::FindSpecialZoneHint(int flags)
{
    return CBaseBack::FindSpecialZoneHint(flags);
}

int CBaseLevel::FindZoneHint(int flags)
{
    return CBaseBack::FindZoneHint(flags);
}

int CBaseLevel::FindExtraHint(int flags)
{
    return CBaseBack::FindExtraHint(flags);
}

int CBaseLevel::FindCarriedItemHint(int flags)
{
    return CBaseBack::FindCarriedItemHint(flags);
}

int CBaseLevel::FindWayHint(int)
{
    return {};
}

int CBaseLevel::UpdateHintTargets(int all)
{
    return CBaseBack::UpdateHintTargets(all);
}

int CBaseLevel::FindPushHintTarget()
{
    return CBaseBack::FindPushHintTarget();
}

int CBaseLevel::CountMouseZones()
{
    return CBaseBack::CountMouseZones();
}

bool CBaseLevel::HasHintTargets(bool)
{
    return {};
}

bool CBaseLevel::HasMorphHintTarget()
{
    return {};
}

bool CBaseLevel::HasCollectionHintTarget()
{
    return {};
}

bool CBaseLevel::CanUseCarriedItemInRegion(Str)
{
    return {};
}
