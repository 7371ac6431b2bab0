#pragma once

#include "Interface/Panel/PanelDefine.h"
#include "Interface/Panel/Parts/PanelTools.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/Texture.h"

#include <array>
#include <optional>

// Tells the player what a click would do: a hand, an eye, a magnifier, gears, or an arrow that rocks towards an exit.
// Scenes choose the kind anew in every frame; the panel hands it on to the engine's cursor and draws the arrow.
class CPanelCursor
{
public:
    void Load(unsigned flags);

    static ECursorKind FindKind(Str word); // in any letter case
    ECursorKind GetKind() const { return CursorKind; }
    void SetKind(ECursorKind kind) { CursorKind = kind; }
    void SetPortal(std::optional<kvtgame::CStaticObject3D> arrow, const kvtmath::Vec3& direction);
    void ShowGearIcon(bool on) { ShowCursorIcon = on; }

    // A copy of an exit's model at its home, in the look that fits the player's cursor; nothing unless it is a model.
    std::optional<kvtgame::CStaticObject3D> MakeArrow(const kvtgame::CBaseGeometryObject* exit) const;
    kvtmath::Vec3 Rock(const kvtmath::Vec3& place, const kvtmath::Vec3& direction) const; // where an arrow is now

    const kvtmath::Vec3& GetPoint() const { return CursorPoint; }
    float GetPulsePhase() const { return CursorPhase; }

    void Update(float dt, Cursor cursor);
    void RenderGearIcon();
    void RenderPortalArrow();

private:
    void Apply(kvtgame::CMouseCursor& cursor);

    ECursorKind CursorKind = ECursorKind::Plain, AppliedCursorKind = ECursorKind::Plain;
    kvtmath::Vec3 CursorPoint;
    float CursorPhase = 0, WobblePhase = 0; // radians

    std::optional<kvtgame::CStaticObject3D> PortalModel;
    kvtmath::Vec3 PortalDirection;
    kvtcore::CTexture ArrowTexture, ArrowTextureAlt; // beside the system's cursor, beside the game's

    std::array<kvtgame::CStaticObject3D, 4> CursorIcons; // frames of the gear beside a carried item
    bool ShowCursorIcon = false;
    float GearIconFrame = 0;
};
