#include "Levels/4-StormOnLoan/DarkFloor.h"

#include <algorithm>

using kvtmath::Vec3;

Vec3 DarkFloor::GetPoint(int cell)
{
    return {float(20 * (cell % Columns) - 384), 0, float(20 * (cell / Columns) - 191)};
}

void DarkFloor::Light(const Vec3& at, float radius)
{
    for (int cell = 0; cell < CellCount; cell++)
    {
        const Vec3 way = GetPoint(cell) - at;
        if (way.x * way.x + way.z * way.z < radius * radius)
        {
            Lit.set(size_t(cell));
        }
    }
}

std::vector<int> DarkFloor::PickDarkCells(float apart) const
{
    std::vector<int> picked;
    for (const bool inner : {true, false})
    {
        for (int cell = 0; cell < CellCount; cell++)
        {
            const auto isNear = [&](int other) { return kvtmath::Distance2D(GetPoint(cell), GetPoint(other)) < apart; };
            if (IsDark(cell) && (!inner || IsInDarkness(cell)) && std::ranges::none_of(picked, isNear))
            {
                picked.push_back(cell);
            }
        }
    }
    return picked;
}

bool DarkFloor::IsInDarkness(int cell) const
{
    const int column = cell % Columns, row = cell / Columns;
    for (int x = column - 1; x <= column + 1; x++)
    {
        for (int z = row - 1; z <= row + 1; z++)
        {
            if (x < 0 || x >= Columns || z < 0 || z >= Rows || !IsDark(z * Columns + x))
            {
                return false;
            }
        }
    }
    return true;
}
