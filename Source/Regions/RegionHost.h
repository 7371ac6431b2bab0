#pragma once

#include "Cursor.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Math/Math.h"

#include <optional>
#include <string>

class CBaseRegion;

// The place of one close-up, from the wish to open it until it has gone. A full scene has one for its own close-ups,
// the episode one for those that belong to no scene. They say when it may start, and tell the story of its end.
class CRegionHost
{
public:
    struct SLook
    {
        std::wstring Zone; // that has led to it; empty: none
        bool Closable = true, ShowFrame = true, RenderOwner = false;
        std::optional<kvtmath::Vec3> From; // of the view; none: it grows out of the pointer
    };
    struct SGone
    {
        std::wstring Name, Zone;
        bool Finished = false; // nothing is left to do in it
    };

    CBaseRegion* Get() const { return Region; } // null: the place is free
    bool IsClosing() const;

    void Take(CBaseRegion& region, const SLook& look); // it is loaded, and waits for Start
    bool Start();
    // As it was when the game was saved, only to be closed.
    void TakeUp(CBaseRegion& region, const std::wstring& zone, const std::vector<SDelayedAction>& waiting);
    bool Update(float dt, Cursor cursor); // false: it has closed, and End is due
    bool BeginClose();                    // from outside; false: it cannot close now

    // The place is free afterwards, and the close-up away. early: whatever it is doing. None: it has never started.
    std::optional<SGone> End(bool early);
    void Forget() { Region = nullptr; } // its opener is gone; nothing is heard of it

private:
    CBaseRegion* Region = nullptr;
    bool Finished = false;
};
