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
    bool Move(float dt) override;
    bool IsSolved() const override { return !Held && KeyMaze::LetsOut(Node, Angle); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void TurnTo(float angle);
    void Grab(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    bool StepSkipTurn(float dt);
    void Slide(std::deque<int> way);
    void BeginLeg();
    bool StepSlide(float dt);
    void StopRattle();

    KeyMaze Maze;
    SPiece Field, Key;
    kvtgame::CTriangleObject3D* FieldMesh = nullptr;
    bool Held = false;
    TurnDrag Grip;
    float Angle = 0;           // of the lid
    int Node = KeyMaze::Start; // where the key lies, or where its leg ends
    int From = Node;           // where its leg began
    std::deque<int> Way;       // the nodes after that
    Timer Leg;
    float Rate = 0; // legs a second
    bool Rattles = false;
    Timer SkipTurn; // before the key goes
    float SkipAngle = 0;
};
