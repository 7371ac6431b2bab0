#pragma once

#include "Cursor.h"
#include "Levels/Parts/BackZones.h"

struct Pointer;

// The mouse on the zones of one scene: which entry it is on, and what a click there takes, uses or opens.
class CZoneClicks
{
public:
    explicit CZoneClicks(CBaseBack& scene) : Scene(scene) {}

    void UpdateMouse(Cursor cursor);                              // in frames in which the scene has the mouse
    void OnEmptyClick(int entry);                                 // what a click on it does
    void SetAutoPlayTarget(int entry) { AutoPlayTarget = entry; } // where a hint sends automatic play; -1: nowhere

private:
    struct SPicked // entries under the cursor
    {
        int Nearest = -1;        // -1: none
        std::vector<int> Always; // those that get the mouse behind others too
    };

    int FollowPointer(Cursor cursor); // tells them; answers the nearest one
    SPicked Pick(const Pointer& pointer) const;
    void OnMouseClick(int entry, Cursor cursor);             // the pointer is on it
    bool Answers(int entry, const SClickedZone& zone) const; // else the pointer promises nothing
    void RunMouseMoveAction(int entry, const SClickedZone& zone);
    void TellThatItemIsNothingHere(int entry, const SClickedZone& zone);
    bool HasWordsFor(Str item, Str list) const;
    bool TakeZone(int entry, const SClickedZone& zone); // false: the story refuses
    void TakePiece(int entry, const SClickedZone& zone);
    void CarryObject(int entry, const SClickedZone& zone);
    bool CanUseCarriedItem(int entry, const SClickedZone& zone);
    void FlyToPanel(Str name, const kvtmath::Vec3& from);

    CBaseBack& Scene;
    int AutoPlayTarget = -1;
    int PressedThing = -1; // the last one that can be carried within the scene
};
