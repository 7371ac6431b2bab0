#pragma once

#include "Levels/SceneKit/Pointer.h"
#include "Tavo/Core/Find.h"

#include <iterator>
#include <limits>

// The moving parts of puzzles. A class derives its own record from one of these and adds its state. They point at
// objects of the scene and own nothing; a piece whose object is missing takes no part.

struct SPiece
{
    kvtgame::CStaticObject3D* Object = nullptr;

    void Render() const;
    void RenderShadow(float dx, float dz, float darkness, const kvtmath::Vec3& color = {}) const;
    void RenderTinted(const kvtmath::Vec3& tint, float strength = 1) const; // the tint is multiplied into the picture
    void GoHome() const; // to its place in the drawing, not turned. A start has done that already; a reset has not
    void SetAlpha(float alpha) const;
    void SetPosition3D(const kvtmath::Vec3& place) const;
    void SetAngleAxisY(float angle) const;
    kvtmath::Vec3 GetPositionXZ() const; // y is 0
};

// With its shadow, light, hit mesh or twin: place and angle go to both.
struct SPiecePair : SPiece
{
    kvtgame::CBaseGeometryObject* Second = nullptr;

    void SetPosition3D(const kvtmath::Vec3& place) const;
    void SetAngleAxisY(float angle) const;
    kvtmath::Vec3 GetSecondPositionXZ() const;
};

struct SOverlayPiece : SPiece
{
    kvtgame::CTriangleObject3D* HitMesh = nullptr;
    float OverlayAmount = 0; // of its glow, 0 to 1

    void Render() const;
};

// A line and a point of the figures that are drawn in one stroke.
struct SLineSegment : SPiece
{
    bool Shown = false;

    void RenderIfShown() const;
    void RenderRed() const; // these too only when it is shown
    void RenderGreen() const;
};

struct SLinePoint : SPiece
{
    kvtgame::CTriangleObject3D* HitMesh = nullptr;
    bool Marked = false;

    void Render() const;    // green when it is marked
    void RenderRed() const; // only when it is marked
};

struct SCloseBookButton
{
    kvtgame::CTriangleObject3D* HitMesh = nullptr;
    kvtgame::CStaticObject3D *Selected = nullptr, *Default = nullptr;
    bool Hover = false;

    bool Update(const Pointer& pointer); // true: it is pressed
    void Render() const;
};

kvtmath::Vec3 PlaceOf(const kvtgame::CBaseGeometryObject* object); // y is 0; the origin if it is missing

// In x and z.
template <class... O> void ScaleAll(float size, O*... objects)
{
    ((objects ? objects->SetScale({size, 1, size}) : void()), ...);
}

// So far from where the drawing has them.
template <class... O> void ShiftAll(const kvtmath::Vec3& way, O*... objects)
{
    ((objects ? objects->SetPosition3D(objects->GetSavePos() + way) : void()), ...);
}

// For pieces of several models and a mesh.
template <class... O> void PlaceAll(const kvtmath::Vec3& place, O*... objects)
{
    ((objects ? objects->SetPosition3D(place) : void()), ...);
}

// ---- What lies under the pointer, by the HitMesh of each piece. They answer an index, or None. Only those count
// that are allowed.

struct AnyPiece
{
    bool operator()(int /*piece*/) const { return true; }
};

template <class Pieces, class Allowed = AnyPiece>
int PickFirst(const Pieces& pieces, const Pointer& pointer, Allowed allowed = {})
{
    for (int i = 0; i < std::ssize(pieces); ++i)
    {
        if (allowed(i) && pointer.Over(pieces[i].HitMesh))
        {
            return i;
        }
    }
    return kvt::None;
}

// The one that stands nearest to the pointer; the lower one of two equally near.
template <class Pieces, class Allowed = AnyPiece>
int PickNearest(const Pieces& pieces, const Pointer& pointer, Allowed allowed = {})
{
    int nearest = kvt::None;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < std::ssize(pieces); ++i)
    {
        const float distance = kvtmath::Distance2D(pieces[i].GetPositionXZ(), pointer.At);
        if (distance < least && allowed(i) && pointer.Over(pieces[i].HitMesh))
        {
            nearest = i;
            least = distance;
        }
    }
    return nearest;
}

// ---- Its glow

struct GlowRule
{
    float Up, Down; // a second
    float Cap;
};

void StepGlow(float& glow, bool on, float dt, const GlowRule& rule, bool rest = false); // rest: it stays as it is
// Two lights for a piece that waits for a finger's second tap. This one flares up, and dies down within a second.
void StepFlare(float& glow, bool waits, float dt);
// This one swings from the cap to 0 and back, so many seconds after the first tap.
float PulseGlow(float seconds, float cap);
void DrawGlowing(kvtgame::CStaticObject3D* model, float glow);

template <class Pieces> void LightOnly(Pieces& pieces, int lit, float dt, const GlowRule& rule, bool rest = false)
{
    for (int i = 0; i < std::ssize(pieces); ++i)
    {
        StepGlow(pieces[i].OverlayAmount, i == lit, dt, rule, rest);
    }
}

// PickNearest, and the piece that it answers glows.
template <class Pieces, class Allowed = AnyPiece>
int LightNearest(Pieces& pieces, const Pointer& pointer, float dt, const GlowRule& rule, Allowed allowed = {})
{
    const int nearest = PickNearest(pieces, pointer, allowed);
    LightOnly(pieces, nearest, dt, rule, pointer.Finger);
    return nearest;
}

// Whatever lies under the pointer glows, also several at once. Answers the first that is pressed in this frame; those
// after it then keep their glow.
template <class Pieces, class Allowed = AnyPiece>
int PressLit(Pieces& pieces, const Pointer& pointer, float dt, const GlowRule& rule, const wchar_t* look,
             Allowed allowed = {})
{
    for (int i = 0; i < std::ssize(pieces); ++i)
    {
        const bool hovered = allowed(i) && pointer.Over(pieces[i].HitMesh);
        StepGlow(pieces[i].OverlayAmount, hovered, dt, rule, pointer.Finger);
        if (hovered && pointer.OfferPress(look))
        {
            return i;
        }
    }
    return kvt::None;
}
