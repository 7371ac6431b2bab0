#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/5-FarLight/RatchetRings.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Tavo/Core/Find.h"

#include <array>
#include <vector>

// The round door of the Lamp Room: its rings are dragged round until the picture on them is upright.
class CLevel_38_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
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
    int Hovered = kvt::None, Held = kvt::None;
    bool Over = false; // on its way home, or there
    bool Skipped = false;
};
