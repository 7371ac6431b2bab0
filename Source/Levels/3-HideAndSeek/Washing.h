#pragma once

#include <array>

// The rules of the drying rail: a row of five for each kind of garment. Garments count from 0, row by row, as they hang
// at first; columns and owners from 1.
class Washing
{
public:
    enum EKind
    {
        Hat,
        Top,
        Trousers,
        Boots
    };
    static constexpr int Columns = 5, Count = 4 * Columns;

    Washing();

    static EKind KindOf(int garment) { return EKind(garment / Columns); }
    static int OwnerOf(int garment);
    static bool IsFathers(int garment);

    void Swap(int a, int b); // two of one kind
    void ArrangeByOwner();   // each owner's things go to the column of his number

    int ColumnOf(int garment) const { return Column[garment]; }
    int FathersColumn() const;      // that of his hat
    bool IsWhole(int column) const; // all that hangs there is one owner's
    bool IsSorted() const;          // each column is whole

private:
    std::array<int, Count> Column;
};
