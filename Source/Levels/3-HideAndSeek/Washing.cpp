#include "Levels/3-HideAndSeek/Washing.h"

#include <algorithm>
#include <ranges>

namespace {

enum EOwner
{
    Bolt = 1,
    Latch,
    Cook,
    Father,
    Clerk
};

constexpr std::array<int, Washing::Count> Owners = {
    Bolt,   Latch, Cook,   Father, Clerk,  // hats
    Latch,  Clerk, Father, Bolt,   Cook,   // tops
    Bolt,   Cook,  Latch,  Clerk,  Father, // trousers
    Father, Latch, Clerk,  Cook,   Bolt,   // boots
};

}

Washing::Washing()
{
    for (int i = 0; i < Count; i++)
    {
        Column[i] = i % Columns + 1;
    }
}

int Washing::OwnerOf(int garment)
{
    return Owners[garment];
}

bool Washing::IsFathers(int garment)
{
    return Owners[garment] == Father;
}

void Washing::Swap(int a, int b)
{
    std::swap(Column[a], Column[b]);
}

void Washing::ArrangeByOwner()
{
    Column = Owners;
}

int Washing::FathersColumn() const
{
    return Column[std::ranges::find(Owners, Father) - Owners.begin()];
}

bool Washing::IsWhole(int column) const
{
    const int hat = int(std::ranges::find(Column, column) - Column.begin()); // they come first
    for (int i = 0; i < Count; i++)
    {
        if (Column[i] == column && Owners[i] != Owners[hat])
        {
            return false;
        }
    }
    return true;
}

bool Washing::IsSorted() const
{
    return std::ranges::all_of(std::views::iota(1, Columns + 1), [this](int column) { return IsWhole(column); });
}
