#pragma once

#include <deque>

// The rules of the spark in the great lens. It runs along cracks from fork to fork; each knot that it passes puts it
// out, or lights it again. Points are numbered as in the point set of the drawing, which alone knows where they are.
class LensCracks
{
public:
    using Way = std::deque<int>;

    static constexpr int Socket = 67, Wick = 138, MostWays = 3;
    static constexpr int MirroredWick = 45; // a dead end: here the glass only shows a wick
    static constexpr int Knots[] = {52, 22, 24, 137, 12, 36, 113, 97, 5, 0, 55, 77, 61, 35, 16, 3, 13, 133};

    Way GetWay(int index) const; // from here to the next fork or dead end; empty: there are fewer ways
    bool Reach(int point);       // true: it is a knot

    int GetPoint() const { return Point; }
    bool IsLit() const { return Lit; }
    bool IsSolved() const { return Lit && Point == Wick; }

private:
    int Point = Socket;
    bool Lit = true;
};
