#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <optional>
#include <vector>

// The rules of the star ceiling: discs that turn by quarters, each in its own time. They count from 0, row by row.
class StarChart
{
public:
    static constexpr int Columns = 9, Rows = 7, Count = Columns * Rows;

    StarChart(); // as she finds it
    static std::optional<int> FindCircleAt(const kvtmath::Vec3& place);

    void TurnQuarter(int circle); // also one that is still turning
    void AdvanceTurns(float dt);
    // One more quarter for every disc that rests elsewhere. They answer how many have begun to turn.
    int TurnTowardsHome();
    int TurnTowardsStart();

    bool IsSolved() const;
    bool IsAtStart() const;
    float GetAngle(int circle) const; // radians

private:
    struct SChipCircle
    {
        int Quarter = 0;    // 0 is home
        float TurnLeft = 0; // of the running quarter, 1 to 0

        bool RestsAt(int quarter) const { return TurnLeft == 0 && Quarter == quarter; }
    };
    using Quarters = std::array<int, Count>;

    int TurnTowards(const Quarters& goal);

    std::array<SChipCircle, Count> Circles;
};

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
