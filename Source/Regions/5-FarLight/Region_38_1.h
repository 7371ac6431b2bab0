#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

// The cupboard in the Lamp Store: four weights are let down one by one by wheels, whose cords cross, and after a pause
// their order is judged. Until the code has been found, the second one ends the try. The script moves the weights; the
// class draws nothing.
class CRegion_38_1 : public CRegionPuzzle
{
public:
    CRegion_38_1();

protected:
    void Start() override;
    void Reset() override { LetGo(); }
    void Skip() override; // the script wins
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;

private:
    void Pull(int number);
    void LetGo();
    bool IsTryOver() const;

    std::array<kvtgame::CTriangleObject3D*, 4> HitMeshes{};
    std::vector<int> Pulled; // the weights' numbers, counted from 1, in the order of the pulls
    Timer Pause;             // after the last pull, and again while the weights rise
    bool CodeKnown = false;
};
