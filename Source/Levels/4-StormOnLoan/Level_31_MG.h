#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/4-StormOnLoan/LensRings.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TurnByHand.h"

#include <array>
#include <vector>

class CROLuchi;

// The drying lamp of the Weather Loft: its rings are dragged round until every beam ends on a sprig of sleepwort.
class CLevel_31_MG : public CLevelPuzzle
{
public:
    CLevel_31_MG();

protected:
    void Start() override;
    void Skip() override;
    bool IsActive() const override;
    bool Move(float dt) override;
    bool IsSolved() const override { return !Hand.Holds() && Rings.IsSolved(); }
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct Disc : SOverlayPiece
    {
        std::vector<CROLuchi*> Lenses; // their glints
        float SkipFrom = 0, SkipTo = 0;
    };
    using Beam = std::array<CROLuchi*, LensRings::RingCount + 1>; // in each of its lengths

    void ShowDiscs();
    std::vector<CROLuchi*> GetShownLights() const;

    LensRings Rings;
    std::array<Disc, LensRings::RingCount> Discs;
    std::array<Beam, LensRings::BeamCount> Beams{};
    TurnByHand Hand;
    Timer Skipping;
};
