#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Regions/RegionPuzzle.h"

#include <deque>

// The grooves of the lid: which nodes are linked is fixed, where they lie is up to the drawing.
class KeyMaze
{
public:
    static constexpr int Start = 11, Exit = 96;

    explicit KeyMaze(std::vector<kvtmath::Vec3> nodes = {}) : Nodes(std::move(nodes)) {}

    // angle: how far the lid is turned about the origin, in radians, counter-clockwise.
    kvtmath::Vec3 GetPlace(int node, float angle) const;
    std::deque<int> PlanSlide(int node, float angle) const; // on to the lowest neighbour, while one is lower
    static bool LetsOut(int node, float angle);

private:
    std::vector<kvtmath::Vec3> Nodes;
};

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
    enum class EPhase
    {
        Rests,
        Held,
        Slides,
        SkipTurns,
        SkipSlides,
        Over
    };

    void ResetPuzzle();
    void Enter(EPhase phase);
    void TurnTo(float angle);
    void UpdateInput(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void UpdateSkipTurn(float dt);
    void UpdateSlide(float dt);
    void NextLeg();

    KeyMaze Maze;
    SPiece Field, Key;
    kvtgame::CTriangleObject3D* FieldMesh = nullptr;
    EPhase Phase = EPhase::Rests;
    TurnDrag Grip;
    float Angle = 0, SkipAngle = 0; // of the lid: now, and when the skip began
    int Node = KeyMaze::Start;      // where the key lies, or where its leg ends
    std::deque<int> Way;            // the nodes after that
    Flight Motion;                  // the key's leg, or the skip's turn
};
