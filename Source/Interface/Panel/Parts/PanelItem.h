#pragma once

#include "Interface/Panel/Parts/PanelTools.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <memory>
#include <string>

// One thing in a row of the game panel: what it looks like, where it belongs and where it is on its way there. All
// places are those of the panel when it is fully in view; whoever draws adds how far it has slid out.
struct SPanelItem
{
    enum EState : int
    {
        Flying = 0,
        Resting = 1,
        Used = 2,  // its slot stays empty for a moment
        Done = 3,  // leaves its row; a list of things to use keeps the empty slot
        Lifted = 4 // on the cursor
    };
    enum EKind : int
    {
        Push = 0,   // is used on scenes
        Region = 1, // opens a close-up
        Back = 2    // opens a scene
    };

    bool Read(Str name); // text, kind and target from the story's tables; false: they do not know it
    void MakeModel();    // after Read

    void PutAt(const kvtmath::Vec3& slot);                     // rests there from now on
    void FlyFrom(const kvtmath::Vec3& start, float scale = 1); // it shrinks to its own size on the way
    bool Fly(float dt);                                        // true in the step that arrives
    void Arrive();
    void PutBack(bool flying); // from the cursor
    void Scroll(float step);   // towards its slot, by so many units at most

    bool IsGone() const { return State == Used || State == Done; }
    bool IsCounted(int pieces) const { return pieces > 1 || (pieces > 0 && Total > 1); }
    kvtgame::CGUIBaseObject* GetBadge() const; // the one to show; null: it leads nowhere
    kvtmath::Vec3 GetDrawPlace(float slideOffset) const;
    void RenderFlying(const kvtmath::Vec3& place) const;
    void RenderCount(kvtgame::CGUILabel* label, int pieces, const kvtmath::Vec3& place, float alpha) const;

    std::wstring Name, Text;
    EKind Kind = Push;
    std::wstring Target;       // the close-up or scene that it opens
    bool MiniGamePush = false; // a minigame may use it

    EState State = Resting;
    float Progress = 0;    // of the flight, or of the moment after its use: 0 to 1
    kvtmath::Vec3 SlotPos; // where it belongs
    kvtmath::Vec3 RestPos; // follows SlotPos while the row scrolls
    kvtmath::Vec3 FromPos, Pos;
    float FromScale = 1;
    std::unique_ptr<kvtgame::CStaticObject3D> Model;

    // In the inventory
    int Held = 1, Total = 0;                                     // pieces; Total 0: an ordinary item
    int AddCount = 0;                                            // of Held, those that are still flying
    std::unique_ptr<kvtgame::CGUILabel> CountLabel, FlightLabel; // two, since each keeps the picture of its text
    std::unique_ptr<kvtgame::CGUIBaseObject> PlusBadge, PlusBadgeInactive;
    bool BadgeActive = false; // something can be done where it leads

    // In the list of a hidden-object scene
    std::unique_ptr<kvtgame::CStaticObject3D> SmallModel, FormModel;
    bool ShowFull = false;    // the cursor points at it
    bool FormPending = false; // not found yet: only its outline is shown
};
