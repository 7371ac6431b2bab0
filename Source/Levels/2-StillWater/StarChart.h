#pragma once

#include "Tavo/Math/Math.h"

#include <array>
#include <optional>

// The rules of the star ceiling: discs that turn by quarters, each in its own time. They count from 0, row by row.
// The chart shows six figures. As soon as all discs in which one can be seen are right, they stay so, and the discs
// about it turn home by themselves. So does the wave along the upper rim, once two of its discs meet.
class StarChart
{
public:
    static constexpr int Columns = 9, Rows = 7, Count = Columns * Rows;
    static constexpr int FigureCount = 6; // whale, kite, heron, teapot, boat, fish

    StarChart(); // as she finds it
    static std::optional<int> FindCircleAt(const kvtmath::Vec3& place);

    void TurnQuarter(int circle, int by = 1); // or -1: back. Also one that is still turning
    void AdvanceTurns(float dt);
    // One more quarter for every disc that rests elsewhere. They answer how many have begun to turn.
    int TurnTowardsHome();
    int TurnTowardsStart();
    int TurnFollowers(); // those about finished figures, and in the wave that runs

    std::optional<int> FinishFigure();         // one that has just become whole
    bool StartWave();                          // it runs from now on
    void ForgetFigures();                      // and the wave
    std::optional<int> FindLastFigure() const; // the only one that is not finished
    bool IsFinished(int figure) const { return Finished[figure]; }
    bool IsFixed(int circle) const; // it belongs to a finished figure, or to the wave that runs

    bool IsSolved() const;
    bool IsAtStart() const;
    float GetAngle(int circle) const; // radians

private:
    struct SChipCircle
    {
        int Quarter = 0;    // 0 is home
        float TurnLeft = 0; // of the running quarter, 1 to 0; back: -1 to 0

        bool RestsAt(int quarter) const { return TurnLeft == 0 && Quarter == quarter; }
    };
    using Quarters = std::array<int, Count>;

    int TurnTowards(const Quarters& goal);
    bool IsRight(int circle) const; // as far as anybody can see

    std::array<SChipCircle, Count> Circles;
    std::array<bool, FigureCount> Finished{};
    bool WaveRuns = false;
};
