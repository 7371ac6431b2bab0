#pragma once

#include "Tavo/Math/Math.h"

#include <span>
#include <vector>

// Where the water of the flume runs, as its logs lie just now: from the butt at the upper left until a log does not
// take it on, or to the wheel at the lower right.
class FlumeWater
{
public:
    enum EWay // counter-clockwise, as the logs turn
    {
        Right,
        Up,
        Left,
        Down
    };
    struct SReach // the water in one log
    {
        int Column, Row;
        bool Straight; // else it leads from the left down, before it is turned
        int Quarters;
        bool Hidden; // in a stump, which is hollow but has kept its top

        kvtmath::Vec3 GetPlace() const;
        bool operator==(const SReach&) const = default;
    };

    FlumeWater() = default;
    // How many quarters each log is turned from how it is drawn; None: it is missing, or turning.
    explicit FlumeWater(std::span<const int> logs);

    const std::vector<SReach>& GetReaches() const { return Reaches; }
    bool IsAtWheel() const { return AtWheel; }
    bool SpillsOn(int column, int row) const { return Column == column && Row == row; }
    kvtmath::Vec3 GetEnd() const; // the rim over which it spills
    EWay GetLastWay() const { return LastWay; }

private:
    std::vector<SReach> Reaches;
    int Column = 0, Row = 0; // the cell that does not take it
    EWay LastWay = Right;
    bool AtWheel = false;
};
