#pragma once

#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/3-HideAndSeek/MagnetField.h"

#include <array>

// The boat's compass: a click turns one of four magnets round, and the ball between them rolls to where they hold it.
// It is solved when that is the middle.
class CRegion_9_4 : public CRegionPuzzle
{
public:
    CRegion_9_4();

private:
    struct SMagnet : SOverlayPiece // its button
    {
        LookRing Frames;
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Field.IsBalanced(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    void BuildMagnets();
    int GetRestFrame(int side) const;

    MagnetField Field;
    std::array<SMagnet, MagnetField::Count> Magnets;
    CFlyingPiece Ball;
    kvtmath::Vec3 BallStart, PathCentre;
    Timer Turning;
    int TurningMagnet = 0;
};
