#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/5-FarLight/RatchetRings.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TurnByHand.h"

#include <array>
#include <vector>

// The round door of the Lamp Room: its rings are dragged round until the picture on them is upright.
class CLevel_38_MG : public CLevelPuzzle
{
public:
    CLevel_38_MG();

private:
    struct SCircle : SOverlayPiece
    {
        std::vector<SPiece> Fittings;          // its notch, and the box of its wedge
        std::vector<SPiece> WedgeIn, WedgeOut; // the wedge with its springs: in the notch, and out of it

        void SetAngle(float angle) const;
        void Render(bool engaged) const;
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Homing.T() == 1; }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    void BeginHoming();
    void ShowAngles() const;

    RatchetRings Rings;
    std::array<SCircle, RatchetRings::Count> Circles;
    SPiece Boss;
    TurnByHand Hand;
    Timer Homing; // once she has let go nearly at home
};
