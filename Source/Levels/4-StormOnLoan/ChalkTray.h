#pragma once

#include <array>

// The rules of the quarrymen's tray. When it is tipped, all stones slide until a wall, the edge or another stone stops
// them. Rows count from the top and columns from the left, both from 0.
class ChalkTray
{
public:
    static constexpr int Rows = 10, Columns = 16;
    static constexpr int StoneCount = 3, Chalk = 2; // the two others are coals

    struct SCell
    {
        int Row = 0, Column = 0;
        bool operator==(const SCell&) const = default;
    };
    static constexpr SCell Hole{0, 0};
    static constexpr SCell Left{0, -1}, Right{0, 1}, Up{-1, 0}, Down{1, 0}; // one step of a slide

    void Tip(SCell step);

    SCell GetCell(int stone) const { return Cells[size_t(stone)]; }
    bool IsSolved() const { return GetCell(Chalk) == Hole; }
    bool IsSmudged() const; // the chalk lies beside a coal; across a corner does not count

private:
    bool IsFree(SCell cell) const;

    std::array<SCell, StoneCount> Cells{{{7, 5}, {4, 4}, {7, 9}}};
};
