#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/4-StormOnLoan/LensRings.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Tavo/Core/Find.h"

#include <array>
#include <vector>

class CROLuchi;

// The drying lamp of the Weather Loft: its rings are dragged round until every beam ends on a sprig of sleepwort.
class CLevel_31_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct Disc : SOverlayPiece
    {
        std::vector<CROLuchi*> Lenses; // their glints
        float SkipFrom = 0, SkipTo = 0;
    };
    using Beam = std::array<CROLuchi*, LensRings::RingCount + 1>; // in each of its lengths

    void Start();
    void Skip();
    void ResetPuzzle();
    void LoadPieces();

    void UpdateHover(float dt, const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void TurnDisc(int disc, float angle);
    void CheckWin();
    void AnimateSkip(float dt);
    std::vector<CROLuchi*> GetShownLights() const;

    LensRings Rings;
    std::array<Disc, LensRings::RingCount> Discs;
    std::array<Beam, LensRings::BeamCount> Beams{};
    int TakenDisc = kvt::None;
    TurnDrag Drag;
    Flight Skipping;
};
