#pragma once

#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The cupboard in the Lamp Store: four weights are pulled one by one, and after a pause their order is judged. Until
// the code has been found, the second pull ends the try. The script moves the weights; the class draws nothing.
class CRegion_38_1 : public CRegionPuzzle
{
public:
    CRegion_38_1() : CRegionPuzzle({}) {}

protected:
    void Start() override;
    void Skip() override; // the script wins
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;

private:
    enum class EState
    {
        Pulling,
        Judging, // the pause after the last pull
        Rising,  // the pause after the weights were let go
        Won
    };

    void HandlePulls(const Pointer& pointer);
    void Pull(int number);
    void UpdatePullWait(float dt);
    void CheckPullOrder();
    void ResetWeights();
    void Pause(EState state);

    std::array<kvtgame::CTriangleObject3D*, 4> HitMeshes{};
    std::vector<int> Pulled; // the weights' numbers, counted from 1, in the order of the pulls
    EState State = EState::Pulling;
    float Waited = 0; // seconds of the pause
    bool CodeKnown = false;
};
