#pragma once

#include "Cursor.h"

#include <vector>

class CBaseBack;

enum class EMouseOwner // front to back
{
    Nobody,
    ItemWindow,
    TipBox,
    HelpMessage,
    Dialog,
    Notice, // one of those that slide in
    Panel,  // with the satchel, and with the arrow that leads out of a close-up
    CloseButton,
    Scene // the foremost one: its zones, its class, its zoom
};

// Who has the mouse while the story is played. The episode has it decided once, at the start of each frame: for the
// foremost thing under the pointer, and from a press until its release for whoever got the press. Everybody who is
// stepped passes the frame's cursor through here, and reads no button without one.
class CMouseOwner
{
public:
    void Decide(const CBaseBack* scene, Cursor cursor, float dt); // the full scene that is played; null: none is

    // Something else comes up where she has just clicked. The second click of a quick hand must not reach it.
    void Rest(float seconds = 0.5f) { RestLeft = seconds; }

    Cursor Pass(Cursor cursor, EMouseOwner to) const { return Owner == to ? cursor : nullptr; }
    Cursor Pass(Cursor cursor, const CBaseBack& scene, EMouseOwner part = EMouseOwner::Scene) const;

    // A click is a press and its release on one and the same entry of the scene.
    void NotePress(int entry) { PressedEntries.push_back(entry); }
    bool WasPressed(int entry) const;
    bool IsDraggingItem() const { return DragsItem; } // this press has taken it, from the panel or in the scene

private:
    EMouseOwner FindOwner(const CBaseBack* scene, Cursor cursor) const;
    bool IsResting() const { return RestLeft > 0; }

    EMouseOwner Owner = EMouseOwner::Nobody;
    const CBaseBack* Front = nullptr; // only compared after its frame
    int Frame = 0;                    // the mouse's, at the last decision
    std::vector<int> PressedEntries;
    bool MayTakeItem = false, DragsItem = false;
    float RestLeft = 0; // seconds in which nobody has the mouse
};

inline CMouseOwner g_MouseOwner;
