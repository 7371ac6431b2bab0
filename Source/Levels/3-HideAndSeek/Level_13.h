#pragma once

#include "Levels/BaseLevel.h"

// Customs Lane. Its garden door is shy: it stands open only while the pointer rests on it. The class says in every
// frame which it is; the script moves the door.
class CLevel_13 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    bool IsDoorWatched(Cursor cursor) const;

    kvtgame::CTriangleObject3D* DoorHitMesh = nullptr;
};
