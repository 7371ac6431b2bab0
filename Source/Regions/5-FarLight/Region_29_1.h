#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/5-FarLight/KeyMaze.h"

#include <deque>

// The lid of the sea chest: a round maze that is turned by hand. When it is let go, the key in it slides downhill. It
// is solved when the key lies in the outer gap, and the gap at the mouth of the rim.
class CRegion_29_1 : public CRegionPuzzle
{
public:
    CRegion_29_1();

    void UpdateLogic(float dt, Cursor cursor) override;

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    enum class EState
    {
        Rests,
        Held,
        Slides,
        SkipTurns,
        SkipSlides,
        Over
    };

    void ResetPuzzle();
    void Enter(EState state);
    void TurnTo(float angle);
    void UpdateInput(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void UpdateSkipTurn(float dt);
    void UpdateSlide(float dt);
    void NextLeg();

    KeyMaze Maze;
    SPiece Field, Key;
    kvtgame::CTriangleObject3D* FieldMesh = nullptr;
    EState State = EState::Rests;
    TurnDrag Grip;
    float Angle = 0, SkipAngle = 0; // of the lid: now, and when the skip began
    int Node = KeyMaze::Start;      // where the key lies, or where its leg ends
    std::deque<int> Way;            // the nodes after that
    Flight Motion;                  // the key's leg, or the skip's turn
};
