#pragma once

#include "Levels/BaseBack.h"
#include "Tavo/Input/Mouse.h"

// The only place where scene classes meet the mouse. They make a Pointer at the start of their frame, and need to know
// neither the input service nor how the scene is zoomed and moved.

struct Pointer // the mouse in this frame; false: no input
{
    Pointer() = default;
    Pointer(const CBaseBack& scene, Cursor cursor);
    explicit operator bool() const { return Source != nullptr; }

    kvtmath::Vec3 View; // on the screen: for hit meshes and boxes
    kvtmath::Vec3 At;   // the same point in the scene: for all sums with places of pieces
    bool Pressed = false, Down = false, Released = false; // the left button
    bool Cancelled = false;                               // the right button went down
    // These two are told even when the pointer is empty, as over the panel.
    bool PressedAnywhere = false, RightReleased = false;
    bool DragEnds = true; // the button is up, or the pointer has gone
    bool Gone = false;    // a mouse that has left the window
    bool Finger = false;

    bool Over(const kvtgame::CTriangleObject3D* mesh) const;
    bool Inside(const kvtgame::CBaseGeometryObject* object) const; // strictly within its box in x and z
    void Look(const wchar_t* name) const;                          // cursor of this frame: "cur_click", "cur_vzat"
    bool OfferPress(const wchar_t* look) const;  // over a thing that is pressed: looks so, and tells whether it is
    bool OfferStroke(const wchar_t* look) const; // over one that is also reached by drawing with the button held

private:
    Cursor Source = nullptr;
};

// Whether a place in the scene, such as that of a dragged piece, lies on the mesh.
bool Hit(const CBaseBack& scene, const kvtgame::CTriangleObject3D* mesh, const kvtmath::Vec3& place);
