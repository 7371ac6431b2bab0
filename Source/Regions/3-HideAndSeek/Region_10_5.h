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
    bool IsActive() const override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Lid.IsSolved(); }
    void OnWin() override { ShowCatch(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    kvtmath::Vec3 PointOf(int place) const;
    void ShowCatch();
    void Hum(CFlyingPiece& landed);

    SlidingLid Lid;
    int Seams = 0; // of the whale that are closed, when a tile last landed
    std::array<CFlyingPiece, SlidingLid::TileCount> Tiles;
};
