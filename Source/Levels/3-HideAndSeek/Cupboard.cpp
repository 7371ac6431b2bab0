#include "Levels/3-HideAndSeek/Cupboard.h"

Cupboard::Cupboard(std::span<const SShelf> shelves)
{
    for (int row = 0; row < std::ssize(shelves); row++)
    {
        for (int column = shelves[row].First; column <= shelves[row].Last; column++)
        {
            Free.set(row * Columns + column);
        }
    }
}

std::optional<Cupboard::Cells> Cupboard::Cover(SPlace place, SSize size)
{
    const int lowestRow = place.Row - size.Height + 1;
    if (lowestRow < 0 || place.Column + size.Width > Columns)
    {
        return {};
    }
    Cells cells;
    for (int row = lowestRow; row <= place.Row; row++)
    {
        for (int column = place.Column; column < place.Column + size.Width; column++)
        {
            cells.set(row * Columns + column);
        }
    }
    return cells;
}
