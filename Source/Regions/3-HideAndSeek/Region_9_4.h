#pragma once

#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Regions/RegionPuzzle.h"

#include <array>

// The rules of the compass: a magnet on each side of a ball either pulls or pushes it.
class MagnetField
{
public:
    enum ESide
    {
        Left,
        Down,
        Top,
        Right,
        Count
    };

    void Flip(int side) { Attracting[side] = !Attracting[side]; }
    bool Attracts(int side) const { return Attracting[side]; }
    kvtmath::Vec3 GetRest(const kvtmath::Vec3& centre) const; // of the ball
    bool IsBalanced() const { return Attracts(Left) == Attracts(Right) && Attracts(Down) == Attracts(Top); }

private:
    std::array<bool, Count> Attracting{false, true, false, true};
};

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
    struct SMagnet
    {
        SOverlayPiece Button;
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
