#include "Levels/4-StormOnLoan/DarkFloor.h"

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
