#pragma once

#include "Tavo/Math/Math.h"

#include <bitset>
#include <vector>

// The floor of the loft as a grid of points, which are dark until a light reaches them.
class DarkFloor
{
public:
    static constexpr int Columns = 40, Rows = 28, CellCount = Columns * Rows;

    static kvtmath::Vec3 GetPoint(int cell);

    void Light(const kvtmath::Vec3& at, float radius); // the very edge stays dark
    bool IsDark(int cell) const { return !Lit[size_t(cell)]; }
    bool IsAllLit() const { return Lit.all(); }
    int CountDark() const { return CellCount - int(Lit.count()); }
    std::vector<int> PickDarkCells(float apart) const; // none is nearer to another; inner ones before those at a rim

private:
    bool IsInDarkness(int cell) const; // with all its neighbours

    std::bitset<CellCount> Lit;
};
