#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The floor of the baker's oven: twenty-four three-cornered tiles, of which a click lifts one, turns it by a third and
// sets it down again. It is solved when all lie as they were painted.
class CLevel_41_MG : public CLevelPuzzle
{
public:
    static constexpr int TileCount = 24;

    CLevel_41_MG();

private:
    struct STile : SOverlayPiece
    {
        SPiece Shadow;
        kvtmath::Vec3 ShadowHome;
        StepTurn Rotation{.Steps = 3};

        void Pose(float angle, float lift = 0) const; // lift: 0 on the floor, 1 at its highest
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    STile BuildTile(int number) const;
    void ShowBrought(float alpha);
    void CheckFace();
    void MoveTurning(float dt);
    void MoveSkipped(float dt);

    std::array<STile, TileCount> Tiles;
    int Current = kvt::None; // under the pointer, or being turned
    Timer Turning, Skipping;
    float Brought = 0;   // alpha of the six tiles that Ibby brings
    bool Snores = false; // these six have made their face
    float Countdown = 0; // seconds left for the merit
};
