#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/3-HideAndSeek/ChartTrail.h"

#include <array>

// The chart table: three round pieces of the chart, which a click turns by a third of a circle. It is solved when all
// three lie as they were drawn. After each turn the trail from the pier lights up, and shows where it leads now.
class CRegion_9_1 : public CRegionPuzzle
{
public:
    CRegion_9_1();

private:
    struct SDisc : SOverlayPiece
    {
        StepTurn Turn;
        Timer Turning;
        std::array<SPiece, ChartTrail::WayCount> Ways; // golden; they lie on it
    };

    void Start() override;
    void Reset() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;
    bool IsActive() const override;
    void StepAlways(float dt) override;

    void FollowTrail();

    std::array<SDisc, ChartTrail::DiscCount> Discs;

    std::array<SPiece, ChartTrail::LineCount> Lines; // golden too
    std::vector<SPiece> Trail;                       // of both, from the pier on. None while something turns
    float Lit = 0;                                   // so many of it
    ChartTrail::End LeadsTo{};
    bool HasTurned = false; // where it leads at first, the script tells with the chart
};
