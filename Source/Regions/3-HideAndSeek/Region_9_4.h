#pragma once

#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/3-HideAndSeek/MagnetField.h"

#include <array>

// The boat's compass: a click turns one of four magnets round, and the ball between them rolls to where they hold it.
// Where a rail bars its way, the magnet turns on to how it was. It is solved when the ball rests in the middle.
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
    void Turn(int side);
    int GetRestFrame(int side) const;

    MagnetField Field;
    std::array<SMagnet, MagnetField::Count> Magnets;
    kvtgame::CTriangleObject3D* Rail = nullptr;
    CFlyingPiece Ball;
    kvtmath::Vec3 BallStart, PathCentre;
    Timer Turning;
    int TurningMagnet = 0;
    bool Barred = false; // the ball has met a rail
};
