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

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SMagnet : SOverlayPiece // its button
    {
        LookRing Frames;
    };

    void BuildMagnets();
    void ResetMagnets();
    void UpdateMagnets(float dt, const Pointer& pointer);
    void Click(int side);
    void UpdateTurn(float dt);
    int GetRestFrame(int side) const;
    void Win();

    MagnetField Field;
    std::array<SMagnet, MagnetField::Count> Magnets;
    CFlyingPiece Ball;
    kvtmath::Vec3 BallStart, PathCentre;
    Flight Turning;
    int TurningMagnet = 0;
    bool Won = false;
};
