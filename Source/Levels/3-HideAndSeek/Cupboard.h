#pragma once

#include <bitset>
#include <optional>
#include <span>

// The rules of a cupboard under a flight of steps: square cells, of which a box takes a rectangle. Rows count from the
// floor and columns from the left, both from 0. A box is placed by its upper left cell.
class Cupboard
{
public:
    static constexpr int Columns = 10, MostRows = 9;
    using Cells = std::bitset<Columns * MostRows>;

    struct SShelf // the columns that the steps leave of a row
    {
        int First, Last;
    };
    struct SPlace
    {
        int Row, Column;
    };
    struct SSize
    {
        int Width, Height;
    };

    explicit Cupboard(std::span<const SShelf> shelves = {});

    static std::optional<Cells> Cover(SPlace place, SSize size); // none: through the floor or the right wall

    bool HasRoomFor(const Cells& cells) const { return (cells & ~Free).none(); }
    void Occupy(const Cells& cells) { Free &= ~cells; }
    void Release(const Cells& cells) { Free |= cells; }
    bool IsFull() const { return Free.none(); }

private:
    Cells Free;
};
