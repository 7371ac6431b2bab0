#pragma once

#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/3-HideAndSeek/SlidingLid.h"

#include <array>

// The chart drawer: a click slides a tile of the lid into the gap beside it. It is solved when the four quarters of the
// whale lie in the middle; the waves may lie anywhere.
class CRegion_10_5 : public CRegionPuzzle
{
public:
    CRegion_10_5();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    enum class EState
    {
        Waiting, // for the story
        Playing,
        Skipping,
        Finished
    };

    void BuildTiles();
    void PutTiles();
    kvtmath::Vec3 PointOf(int place) const;
    bool IsMoving() const;

    void HandleInput(float dt, const Pointer& pointer);
    void Arrive();
    void RunWinActions();
    void Finish();

    SlidingLid Lid;
    std::array<CFlyingPiece, SlidingLid::TileCount> Tiles;
    EState State = EState::Waiting;
    bool ResetWanted = false; // served when no tile moves
};
