#pragma once

#include "Interface/Panel/Parts/PanelTools.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <vector>

// The board of the game panel slides out of view when it is not needed and comes back when the cursor nears the lower
// edge, unless the player has locked it in view. This is the motion, the lock and the shapes that the cursor meets; the
// panel says in every frame which way the board is pulled.
class CPanelSlide
{
public:
    enum class EPull
    {
        None, // it keeps its speed
        In,
        Out
    };

    void Load(const kvtgame::CGUIBaseObject& form);
    void Layout(); // it starts out of view

    float GetOffset() const { return SlideOffset; } // add it to the z of everything on the board
    void Update(float dt, EPull pull, float extraDrop);

    bool IsCalledBy(const kvtmath::Vec3& point) const; // the player wants it in view
    bool IsOnBoard(const kvtmath::Vec3& point, bool ofList) const;
    bool IsOnLowerEdge(const kvtmath::Vec3& point) const; // the strip that calls it; a locked board has none
    bool IsOnLeftCorner(const kvtmath::Vec3& point) const { return TrigLeft.PickOrthoPointY(point); }
    bool IsOnRightCorner(const kvtmath::Vec3& point) const { return TrigRight.PickOrthoPointY(point); }

    void UpdateLock(float dt, Cursor cursor); // null: it cannot be used now
    bool IsCursorOnLock(Cursor cursor) const;
    void HideLockNames();
    void RenderLock() const;

private:
    struct SLock
    {
        kvtgame::CGUIBaseObject *Button = nullptr, *Name = nullptr;
    };

    const SLock& GetLock() const;
    void MoveRiders();

    float SlideOffset = 0, SlideVelocity = 0;
    std::vector<kvtgame::CBaseGeometryObject*> Riders; // what moves with the board
    kvtgame::CTriangleObject3D TrigCenter, TrigCenterHog, TrigUp, TrigLeft, TrigRight;
    SLock LockOpen, LockClosed;
};
