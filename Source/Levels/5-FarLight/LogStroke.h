#pragma once

#include "Tavo/Core/Find.h"

#include <bitset>

// A pen stroke over three by three dots, which count from 0, row by row. A step to a neighbour draws the line between
// the two, or rubs it out if it is there.
class LogStroke
{
public:
    static constexpr int DotCount = 9, LineCount = 20;

    static LogStroke Signed();

    bool CanReach(int dot) const; // any dot at first, then the neighbours of the pen
    int MoveTo(int dot);          // the line that it has changed; None at the first dot

    int GetPen() const { return Pen; }
    bool IsDrawn(int line) const { return Drawn[line]; }
    bool IsSign() const; // its lines and no others

private:
    std::bitset<LineCount> Drawn;
    int Pen = kvt::None;
};
