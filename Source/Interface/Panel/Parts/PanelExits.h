#pragma once

#include "Interface/Panel/Parts/PanelCursor.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <vector>

class CBaseLevel;

// The arrow at the lower edge that leads back to where the player came from. The scene takes the click itself, through
// a copy of the arrow's shape, and says where along the edge it stands; the panel draws it and lets it close close-ups.
class CPortalButton
{
public:
    void Load(unsigned flags);
    void Layout();
    void Follow(float slideOffset);

    static bool IsWayOpen();                     // the story has not closed the scene's way back
    kvtgame::CTriangleObject3D& GetPortalTrig(); // larger for fingers
    bool IsUnder(const kvtmath::Vec3& point) const;
    bool IsOnArrow(const kvtmath::Vec3& point) const { return TrigPortalArrow.PickOrthoPointY(point); }
    float GetHeight() const;
    bool HasModels() const { return !PortalDef.GetMesh().IsEmpty() && !PortalSel.GetMesh().IsEmpty(); }

    void Render(bool lit);

private:
    kvtgame::CStaticObject3D PortalDef, PortalSel;
    kvtgame::CTriangleObject3D PortalTrigMouse, PortalTrigTouch;
    kvtgame::CTriangleObject3D TrigPortalArrow; // the outline of the picture
};

// A finger cannot hover to find the exits of a scene, so a button shows an arrow at each of them for a few seconds.
class CMoveArrows
{
public:
    void Show(const CBaseLevel& level, const CPanelCursor& look);
    void Hide() { Arrows.clear(); }
    bool AreShown() const { return !Arrows.empty(); }

    void Update(float dt, const CBaseLevel& level, const CPanelCursor& look);
    void Render(bool onTop); // those of the scene below the panel, the way back above it

private:
    struct SMoveArrow
    {
        kvtgame::CStaticObject3D Model;
        kvtmath::Vec3 Base, Direction;
        bool OnTop = false;
    };

    std::vector<SMoveArrow> Arrows;
    float Time = 0; // seconds
};

// Where an exit's arrow points: from its model to its hit mesh, or up when there is none.
kvtmath::Vec3 GetExitDirection(const kvtgame::CStaticObject3D& arrow, const kvtgame::CTriangleObject3D* shape);
inline constexpr kvtmath::Vec3 WayBackDirection{0, 0, -1};
