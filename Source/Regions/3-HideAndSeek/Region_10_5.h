#pragma once

#include "Levels/SceneKit/FlyingPiece.h"
#include "Regions/RegionPuzzle.h"

#include <array>

// The rules of the chest's lid: fifteen tiles on four by four places. Both count from 0, row by row, and a tile is at
// home on the place of its own number. Only the four of the middle have to get there.
class SlidingLid
{
public:
    static constexpr int Side = 4, TileCount = 15;

    SlidingLid(); // as it is shuffled

    bool CanSlide(int tile) const; // it lies beside the gap
    void Slide(int tile);          // one that cannot does nothing
    void Solve();                  // the middle tiles change places with whatever is in their way

    bool IsSolved() const;
    int PlaceOf(int tile) const { return Places[size_t(tile)]; }
    int GetGap() const { return Places.back(); }

private:
    std::array<int, TileCount + 1> Places; // of the tiles, then of the gap
};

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
    struct STile : CFlyingPiece
    {
        int Number = 0;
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
    std::array<STile, SlidingLid::TileCount> Tiles;
    EState State = EState::Waiting;
    bool ResetWanted = false; // served when no tile moves
};
