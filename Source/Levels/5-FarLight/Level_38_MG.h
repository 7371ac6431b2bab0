#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Puzzle.h"

#include <array>
#include <vector>

// Three rings, counted from the inside. Wedge n sits on ring n and drops into the notch of the next ring when both
// stand at one angle. It grips one way only: turned forwards (counter-clockwise) a ring pushes those outside it along,
// turned backwards those inside it.
class RatchetRings
{
public:
    static constexpr int Count = 3;

    RatchetRings();

    bool Turn(int ring, float by); // radians; true: a wedge has clicked

    float GetAngle(int ring) const { return Angles[ring]; } // 0 up to a whole turn
    bool IsEngaged(int wedge) const { return Engaged[wedge]; }
    bool IsNearHome() const;

private:
    bool Meets(int ring, int other, float by) const;

    std::array<float, Count> Angles;
    std::array<bool, Count - 1> Engaged{};
};

// The round door of the Lamp Room: its rings are dragged round until the picture on them is upright.
class CLevel_38_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    static constexpr int None = -1;

    struct SCircle : SOverlayPiece
    {
        std::vector<SPiece> Fittings;          // its notch, and the box of its wedge
        std::vector<SPiece> WedgeIn, WedgeOut; // the wedge with its springs: in the notch, and out of it

        void SetAngle(float angle) const;
        void Render(bool engaged) const;
    };

    void Start();
    void BuildCircles();
    void SetStartAngles();
    void Skip();
    void Reset();

    void UpdateHover(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void BeginHoming();
    void UpdateHoming(float dt);
    void ShowAngles() const;

    RatchetRings Rings;
    std::array<SCircle, RatchetRings::Count> Circles;
    SPiece Boss;
    TurnDrag Drag;
    Flight Homing;
    int Hovered = None, Held = None;
    bool Over = false; // on its way home, or there
    bool Skipped = false;
};
