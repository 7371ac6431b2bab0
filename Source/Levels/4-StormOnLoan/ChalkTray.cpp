#include "Levels/4-StormOnLoan/ChalkTray.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace {

// The drawing has a brick on each of these.
constexpr std::string_view Walls[ChalkTray::Rows] = {
    ".#......#.....#.", //
    ".##.##..##.##.#.", //
    "....#....#..#...", //
    "##..#.#..#.##..#", //
    ".#....#.........", //
    "...#.....#...###", //
    "..###..#.##..#..", //
    ".#.....#........", //
    "...#.####.......", //
    "..##....#...#.#.", //
};

}

// A stone that has been stopped by one that was still to move gets another turn.
void ChalkTray::Tip(SCell step)
{
    for (bool moved = true; std::exchange(moved, false);)
    {
        for (SCell& cell : Cells)
        {
            if (const SCell next{cell.Row + step.Row, cell.Column + step.Column}; IsFree(next))
            {
                cell = next;
                moved = true;
            }
        }
    }
}

bool ChalkTray::IsSmudged() const
{
    return std::ranges::any_of(Cells, [chalk = GetCell(Chalk)](SCell cell) {
        return std::abs(cell.Row - chalk.Row) + std::abs(cell.Column - chalk.Column) == 1;
    });
}

bool ChalkTray::IsFree(SCell cell) const
{
    return cell.Row >= 0 && cell.Row < Rows && cell.Column >= 0 && cell.Column < Columns &&
           Walls[cell.Row][size_t(cell.Column)] == '.' && std::ranges::count(Cells, cell) == 0;
}
