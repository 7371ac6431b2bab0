#pragma once

#include "Levels/2-StillWater/StarChart.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <utility>
#include <vector>

// The star ceiling of the Returns Room: a click turns a disc of the sky chart by a quarter, and the gears beside it
// turn too. It is solved when all its lines run on unbroken.
class CLevel_3_MG : public CLevelPuzzle
{
public:
    CLevel_3_MG();

protected:
    void Start() override;
    void Reset() override;
    void Skip() override;
    void Event(Str name) override;
    bool IsActive() const override { return Opened || CLevelPuzzle::IsActive(); }
    bool Move(float dt) override;
    bool IsSolved() const override { return Chart.IsSolved(); }
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;

private:
    struct SGearTrain
    {
        static constexpr float Endless = -1;

        void AddGear(kvtgame::CStaticObject3D* model, float ratio);
        void SpinGears(float dt);

        std::vector<std::pair<kvtgame::CStaticObject3D*, float>> Wheels; // with their teeth
        float SpinTimer = 0;                                             // seconds
    };

    StarChart Chart;
    std::array<SPiece, StarChart::Count> Chips;
    SGearTrain Gears;
    bool AllTurn = false; // by themselves: home after a skip, else back to the start
    bool Opened = false;  // by the script, whatever the value says
    int MoveCount = 0;
};
