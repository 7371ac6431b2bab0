#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/2-StillWater/StairTreads.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

// The sea stair below the Landing: one click lifts a board, the next lays it on a step. It is solved when each of the
// six treads is made of the two halves of one log.
class CLevel_1_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SStep
    {
        kvtgame::CTriangleObject3D* Object = nullptr; // only its place counts
    };
    struct SBoard
    {
        SOverlayPiece Loose; // as it lies on the sand
        SPiece Shadow;
        std::array<SOverlayPiece, StairTreads::StepCount> OnStep; // the first of these is also the one that is carried

        void Render(bool held) const;
        void SetHeldPosition(const kvtmath::Vec3& place) const { OnStep[0].SetPosition3D({place.x, 0, place.z}); }
    };

    void Start();
    void Skip();
    void Reset();
    void BuildPieces();

    void UpdateHover(const Pointer& pointer, float dt);
    void UpdateDrag(const Pointer& pointer);
    void UpdateReturn(float dt);
    void UpdateWinAnimation(float dt);

    int FindLooseBoard(const Pointer& pointer) const;
    int FindFixedBoard(const Pointer& pointer) const;
    int FindFreeStep(const kvtmath::Vec3& place) const;
    void Lift(int board, const Pointer& pointer);
    void Fix(int step);
    void SendBack();
    void OnBoardFixed(int step);
    void LeanBoards() const;
    void CheckWin();

    void RenderLoose(int board) const;
    void RenderStair() const;
    SLineSegment& LogOf(int pair) { return Logs[Logs.size() - 1 - pair]; }
    const SLineSegment& LogOf(int pair) const { return Logs[Logs.size() - 1 - pair]; }

    StairTreads Treads;
    std::array<SStep, StairTreads::StepCount> Steps;
    std::array<SBoard, StairTreads::BoardCount> Boards;
    std::array<SLineSegment, StairTreads::PairCount> Logs; // the finished treads, from the foot of the stair up
    std::vector<int> DrawingOrder;                         // of loose boards: the last lies on top

    // Never dragged: the board hangs on the pointer until the next press.
    Carry Hand{{.Threshold = 10000, .DropPhase = Mouse::Pressed, .Grip = false}};
    int HeldBoard = kvt::None; // in the hand, or flying back
    Flight Returning, Finishing;
    bool Over = false; // won or skipped: no input until the next start
};
