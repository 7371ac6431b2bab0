#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/2-StillWater/StairTreads.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The sea stair below the Landing: boards are dragged to its steps, or lifted and laid by two clicks. It is solved when
// each of the six treads is made of the two halves of one log.
class CLevel_1_MG : public CLevelPuzzle
{
public:
    CLevel_1_MG();

private:
    struct SBoard
    {
        SOverlayPiece Loose; // as it lies on the sand
        SPiece Shadow;
        std::array<SOverlayPiece, StairTreads::StepCount> OnStep; // the first of these is also the one that is carried
        float Raised = 0; // 1: in the hand, or it has just met its other half; it takes a moment to settle

        void RenderLoose() const;
        void RenderWood(int step) const; // as it is carried, and as it lies on the stair
        void SetHeldPosition(const kvtmath::Vec3& place) const { OnStep[0].SetPosition3D({place.x, 0, place.z}); }
    };

    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Treads.IsSolved(); }
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    void UpdateHover(const Pointer& pointer, float dt);
    void UpdateDrag(const Pointer& pointer);
    int FindLooseBoard(const Pointer& pointer) const;
    int FindFixedBoard(const Pointer& pointer) const;
    int FindFreeStep(const kvtmath::Vec3& place) const;
    void Lift(int board, const Pointer& pointer);
    void Fix(int step);
    void GreetOtherHalf(int pair);
    void SendBack();
    void LeanBoards() const;

    void RenderLoose(int board) const;
    void RenderStair() const;
    SLineSegment& LogOf(int pair) { return Logs[Logs.size() - 1 - pair]; }
    const SLineSegment& LogOf(int pair) const { return Logs[Logs.size() - 1 - pair]; }

    StairTreads Treads;
    std::array<kvtgame::CTriangleObject3D*, StairTreads::StepCount> Steps{}; // only their places count
    std::array<SBoard, StairTreads::BoardCount> Boards;
    std::array<SLineSegment, StairTreads::PairCount> Logs; // the finished treads, from the foot of the stair up
    std::vector<int> DrawingOrder;                         // of loose boards: the last lies on top

    Carry Hand{{.Threshold = 30, .DropPhase = Mouse::Pressed, .Grip = false}};
    int HeldBoard = kvt::None; // in the hand, or flying back
    int LaidBoard = kvt::None; // the last one
    Timer JustLaid;
    int PattedStep = kvt::None; // the held one was laid there just now: a click only pats it
    Flight Returning;
    Timer Finishing;
};
