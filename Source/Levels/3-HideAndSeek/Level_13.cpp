#include "Levels/3-HideAndSeek/Level_13.h"

#include "Levels/SceneKit/Pointer.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/BaseEpisod.h"

namespace {

const SceneClass<CLevel_13> Joins{L"Back_13.xml"};

}

int CLevel_13::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type, {{L"a_back_start", [this] { DoorHitMesh = Mesh(*this, L"TPO_B13B23"); }}});
}

void CLevel_13::UpdateLogic(float dt, Cursor cursor)
{
    if (IsOpen(ToWord(EZoneKind::Portal), L"B13B23"))
    {
        RunAction(IsDoorWatched(cursor) ? L"B13_otkrit_dver" : L"B13_zakrit_dver");
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

bool CLevel_13::IsDoorWatched(Cursor cursor) const
{
    const bool covered = IsRegionOpen() || (GetEpisod() && GetEpisod()->HasGlobalRegion());
    return !covered && Pointer(*this, cursor).Over(DoorHitMesh);
}
