#pragma once

#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The winch: eight parts are carried from the bench to their places in its frame. Four of them sit on others, and
// cannot be taken before those are in.
class CLevel_14_MG : public CLevelPuzzle
{
public:
    CLevel_14_MG();

private:
    struct SPart : CFlyingPiece // as it is carried, and in the frame; its hit mesh is on the bench
    {
        SPiece FreeShadow, Free, Mark; // on the bench; they never move. The mark says that it can be taken
        SPiece Shadow, Front;          // under and over it in the frame
        kvtgame::CTriangleObject3D* TargetMesh = nullptr;
        const SPart* Base = nullptr; // the part that it sits on
        kvtmath::Vec3 OnBench;
        bool Placed = false;

        bool HasBase() const { return !Base || Base->Placed; }
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    void BuildParts();
    SPart& GetPart(int number);
    bool IsInTheAir(const SPart& part) const { return part.IsFlying() || (&part == Current && Hand.Holds()); }

    void Reach(const Pointer& pointer);
    void UpdateCarry(const Pointer& pointer);
    void Drop(const Pointer& pointer);

    void DrawFrame();
    void DrawBench() const;

    std::array<SPart, 8> Parts;
    std::vector<SPart*> DrawOrder; // the last lies on top
    SPart* Current = nullptr;      // hovered or carried
    Carry Hand{{.Threshold = 5, .Latched = false, .Cancel = CarryRule::Clicked, .Shift = {-40, 0, 40}}};
    float TappedFor = 0; // seconds since a finger has tapped a part, which blinks until the second tap
};
