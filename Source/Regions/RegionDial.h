#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TurnByHand.h"

#include <array>

// The body of close-ups in which two parts are dragged round one centre until both stand upright, as they are drawn.
// Every start scrambles them. Angles are degrees, counter-clockwise.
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
        const wchar_t* Win; // list of the script
        bool WinsAfterSkip = false;
        const wchar_t *ResetSound = nullptr, *SkipSound = nullptr;
    };

    explicit CRegionDial(const Rule& rule); // the rule is not copied

    void Start() override; // scrambles within a second
    void Reset() override; // scrambles at once
    void Skip() override { TurnHome(); }
    bool Move(float dt) override;
    bool IsSolved() const override { return !Hand.Holds() && IsUpright(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    virtual void Grabbed() {}
    virtual void Released(int part) = 0; // it may turn on from there

    void Turn(int part, float by); // these two take half a second
    void TurnHome();
    bool IsUpright() const;
    float GetAngle(int part) const { return Parts[part].Angle; } // 0 to 360

private:
    struct STurnPart : SOverlayPiece
    {
        float Angle = 0;
        float From = 0, By = 0; // of the running turn

        void SetAngle(float angle);
    };

    void BeginTurn(std::array<float, 2> by, float rate);

    const Rule& Rules;
    std::array<STurnPart, 2> Parts;
    Timer Turning;
    TurnByHand Hand;
};
