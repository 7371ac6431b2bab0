#pragma once

#include "Tavo/Math/Math.h"

#include <array>
#include <optional>

// The rules of the star ceiling: discs that turn by quarters, each in its own time. They count from 0, row by row.
class StarChart
{
public:
    static constexpr int Columns = 9, Rows = 7, Count = Columns * Rows;

    StarChart(); // as she finds it
    static std::optional<int> FindCircleAt(const kvtmath::Vec3& place);

    void TurnQuarter(int circle); // also one that is still turning
    void AdvanceTurns(float dt);
    // One more quarter for every disc that rests elsewhere. True: some have begun to turn.
    bool TurnTowardsHome();
    bool TurnTowardsStart();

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

    bool TurnTowards(const Quarters& goal);

    std::array<SChipCircle, Count> Circles;
};
