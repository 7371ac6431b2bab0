/*
 * Keeps the drawn lines as one bit each, numbered as in LineEnds; MoveTo flips the bit between the
 * old dot and the new.
 */
#include "Levels/5-FarLight/LogStroke.h"

#include <algorithm>

using kvt::None;

namespace {

constexpr std::pair<int, int> LineEnds[LogStroke::LineCount] = {
    {0, 1}, {1, 2}, {3, 4}, {4, 5}, {6, 7}, {7, 8},                 // across
    {0, 3}, {1, 4}, {2, 5}, {3, 6}, {4, 7}, {5, 8},                 // down
    {1, 3}, {0, 4}, {2, 4}, {1, 5}, {4, 6}, {3, 7}, {5, 7}, {4, 8}, // aslant
};

// Only dots 0 and 7 have an odd number of these lines, so an unbroken stroke can end as the sign
// only by running between them, as 0, 1, 4, 6, 7, 8, 4, 7 does.
constexpr std::bitset<LogStroke::LineCount> Sign = 1 << 0 | 1 << 4 | 1 << 5 | 1 << 7 | 1 << 10 | 1 << 16 | 1 << 19;

int FindLine(int a, int b)
{
    return kvt::IndexOf(LineEnds, std::pair<int, int>(std::minmax(a, b)));
}

}

LogStroke LogStroke::Signed()
{
    LogStroke stroke;
    stroke.Drawn = Sign;
    return stroke;
}

bool LogStroke::CanReach(int dot) const
{
    return Pen == None || FindLine(Pen, dot) != None;
}

int LogStroke::MoveTo(int dot)
{
    const int line = FindLine(Pen, dot);
    if (line != None)
    {
        Drawn.flip(line);
    }
    Pen = dot;
    return line;
}

bool LogStroke::IsSign() const
{
    return Drawn == Sign;
}
