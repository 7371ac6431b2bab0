#pragma once

#include "Cursor.h"
#include "Levels/Parts/BackZones.h"

// The mouse on the zones of one scene: which entry it is on, and what a click there takes, uses or opens.
class CZoneClicks
{
public:
    explicit CZoneClicks(CBaseBack& scene) : Scene(scene) {}

    void UpdateMouse(float dt, Cursor cursor);                    // in frames in which the scene has the mouse
    void OnEmptyClick(int entry);                                 // what a click on it does
    void SetAutoPlayTarget(int entry) { AutoPlayTarget = entry; } // where a hint sends automatic play; -1: nowhere

private:
    int PickEntry(Cursor cursor);                // the nearest one under the cursor; -1: none
    void OnMouseClick(int entry, Cursor cursor); // the pointer is on it
    void RunMouseMoveAction(int entry, const SClickedZone& zone);
    bool TakeZone(int entry, const SClickedZone& zone); // false: the story refuses
    void TakePiece(int entry, const SClickedZone& zone);
    void CarryObject(int entry, const SClickedZone& zone);
    bool CanUseCarriedItem(int entry, const SClickedZone& zone);
    void FlyToPanel(Str name, const kvtmath::Vec3& from);

    CBaseBack& Scene;
    int AutoPlayTarget = -1;
};
