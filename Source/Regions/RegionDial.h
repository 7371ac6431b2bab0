#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Regions/RegionPuzzle.h"

#include <array>

// The body of close-ups in which two parts are dragged round one centre until both stand upright, as they are drawn.
// Every start scrambles them. What a release leads to is left to the class. Angles are degrees, counter-clockwise.
class CRegionDial : public CRegionPuzzle
{
protected:
    struct PartRule
    {
        const wchar_t *Model, *Mesh;
        float Scrambled;    // it is turned by so much from upright, either way
        float UprightBelow; // it counts as upright from 350 up to this
    };
    struct Rule
    {
        const wchar_t *Anchor, *Value; // nothing is drawn or played unless the value is open
        std::array<PartRule, 2> Parts; // the first lies on top; the second is taken where both are hit
        GlowRule Glow;
    };

    explicit CRegionDial(const Rule& rule); // the rule is not copied

    void Start() override; // scrambles within a second
    void Reset() override; // scrambles at once
    void Skip() override;  // TurnHome
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    virtual void Grabbed() {}
    virtual void Released(int part) = 0;
    virtual void Snapped() {}
    virtual void CameHome() {} // it is solved

    // Each takes half a second, and replaces a drag or turn that runs.
    void Snap(int part, float by);
    void TurnHome();

    void SetSolved() { State = EState::Solved; }
    bool IsUpright() const;
    float GetAngle(int part) const { return Parts[part].Angle; } // 0 to 360

private:
    enum class EState
    {
        Scrambling,
        Idle,
        Dragging,
        Snapping,
        TurningHome,
        Solved
    };
    struct STurnPart : SOverlayPiece
    {
        float Angle = 0;
        float From = 0, By = 0; // of the running turn

        void SetAngle(float angle);
    };

    void BeginTurn(EState state, std::array<float, 2> by, float rate);
    void UpdateTurn(float dt);
    int UpdateHover(const Pointer& pointer); // the part under the pointer; -1: none
    void UpdateDrag(const Pointer& pointer);

    const Rule& Rules;
    std::array<STurnPart, 2> Parts;
    EState State = EState::Idle;
    Flight Turn;
    TurnDrag Drag;
    int Held = 0; // while it is dragged
};
