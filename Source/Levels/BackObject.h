#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Objects/TriangleObject3D.h"

#include <memory>
#include <string>

enum ELayerMark : int
{
    LayerBelow = 0, // the game panel
    LayerHighlightBelow = 1,
    LayerAbove = 2,
    LayerHighlightAbove = 3
};

// What the story says of a zone.
enum EZoneState : int
{
    ZoneAbsent = 0,
    ZoneActive = 1,
    ZoneDone = 3
};

// Scripts know a second active value, which hints pass over.
inline EZoneState ToZoneState(int logicValue)
{
    return logicValue == ZoneDone ? ZoneDone : logicValue == ZoneActive || logicValue == 2 ? ZoneActive : ZoneAbsent;
}

// The classes of zones, as scripts name them: with one hit mesh, or with one for each piece.
inline const std::wstring SimpleZone = L"simple", ComplexZone = L"complex";

inline constexpr int PortalShape = 2; // value of KeepMatrices: the hit mesh is the way back on the game panel

// What the scene's file says of an object, and what zones and scripts make of it.
struct SBackFlags
{
    int Visible = 1, Open = 0; // drawn and animated; can be picked
    int Update = 1;            // animated, can be picked
    int FollowCamera = 1;      // takes the scene matrix of zoom and pan
    int Render2D = 1;
    int TopRender = 0;    // drawn over all others of its layer
    int CustomRender = 0; // drawn through the virtual RenderEntry
    int LayerMark = LayerBelow;
    int PickAlways = 0;      // gets the mouse behind others
    int KeepModelMatrix = 0; // the model has a world matrix of its own, and is stepped by the scene's class
    int KeepMatrices = 0;    // model and mesh have
    int Pausable = 0;        // paused with the scene
    int Keep = 0;            // an effect goes on from visit to visit, and does not begin anew
};

// One entry of a scene's table: what is drawn, what is hit, and how.
struct SBackObject : SBackFlags
{
    std::unique_ptr<kvtgame::CBaseGeometryObject> Object; // static model or effect object
    std::unique_ptr<kvtgame::CTriangleObject3D> Triangle; // hit mesh
    std::wstring NameModel, TriangleModel;                // keys of two exact maps
    SBackFlags File;                                      // with these every visit begins
    EZoneState ZoneState = ZoneAbsent;
    int FromEffects = 0;   // the scene's effects make the object, or draw it themselves: no model of its own
    float RotateSpeed = 0; // radians per second about y
    float SwingSpeed = 0;  // likewise; 0: hangs still
    float SwingAmplitude = 0, SwingPhase = 0;
    kvtmath::Vec3 SwingBase;

    bool IsAbovePanel() const { return LayerMark >= LayerAbove; }
    bool IsHighlight() const { return LayerMark == LayerHighlightBelow || LayerMark == LayerHighlightAbove; }
    bool CanBePicked() const { return ZoneState == ZoneActive && Open; }
    kvtmath::Vec3 GetZonePlace() const; // where the camera looks: the hit mesh, which may be but a part of the model
    bool FindHintPlace(kvtmath::Vec3& place) const; // false: it has none
};
