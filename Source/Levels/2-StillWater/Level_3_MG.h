#pragma once

#include "Levels/2-StillWater/StarChart.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

// The star ceiling of the Returns Room: a click turns a disc of the sky chart, and the gears beside it. It is solved
// when all its lines run on unbroken.
class CLevel_3_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    struct SGearTrain
    {
        static constexpr float Endless = -1;

        void AddGear(kvtgame::CStaticObject3D* model, float ratio);
        void SpinGears(float dt);

        std::vector<std::pair<kvtgame::CStaticObject3D*, float>> Wheels; // with their teeth
        float SpinTimer = 0;                                             // seconds
    };
    enum class EState
    {
        Free,
        Resetting,
        Skipping,
        Won
    };

    void Start();
    void Skip();
    void ResetBoard();

    void UpdateCircleBoard(float dt, const Pointer& pointer);
    int HandleInput(const Pointer& pointer);
    void ShowAngles() const;
    void Win();

    StarChart Chart;
    std::array<SPiece, StarChart::Count> Chips;
    SGearTrain Gears;
    EState State = EState::Free;
    bool Playing = false; // the story allows clicks
    int MoveCount = 0;
};
