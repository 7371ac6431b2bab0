#include "Regions/2-StillWater/FlumeWater.h"

#include "Tavo/Core/Find.h"

using kvtmath::Vec3;
using enum FlumeWater::EWay;

namespace {

struct SCell
{
    int Log = 0; // its number in the drawing. 0: a stone, or wood without a hollow
    FlumeWater::EWay A = Right, B = Right;
};

constexpr int Side = 5;
constexpr float CellSize = 96;
constexpr Vec3 FirstCell{-238, 0, 196};

constexpr SCell Board[Side][Side] = {
    {{1, Left, Right}, {3, Left, Right}, {2, Left, Down}, {10, Down, Right}, {12, Left, Down}},
    {{}, {}, {4, Up, Right}, {8, Up, Left}, {7, Up, Down}},
    {{}, {14, Down, Right}, {19, Left, Right}, {15, Left, Right}, {13, Up, Left}},
    {{17, Down, Right}, {16, Up, Left}, {21, Down, Right}, {22, Left, Down}, {}},
    {{18, Up, Right}, {24, Left, Right}, {20, Up, Left}, {23, Up, Right}, {25, Left, Right}},
};

constexpr int Stumps[] = {16, 19, 23};

constexpr FlumeWater::EWay Turn(FlumeWater::EWay way, int quarters)
{
    return FlumeWater::EWay((way + quarters) % 4);
}

constexpr Vec3 PlaceOfCell(int column, int row)
{
    return {FirstCell.x + CellSize * float(column), 0, FirstCell.z - CellSize * float(row)};
}

}

FlumeWater::FlumeWater(std::span<const int> logs)
{
    while (Column >= 0 && Column < Side && Row >= 0 && Row < Side)
    {
        const SCell& cell = Board[Row][Column];
        const int quarters = cell.Log > 0 ? logs[cell.Log - 1] : kvt::None;
        if (quarters == kvt::None)
        {
            return;
        }
        const EWay a = Turn(cell.A, quarters), b = Turn(cell.B, quarters), from = Turn(LastWay, 2);
        if (from != a && from != b)
        {
            return;
        }
        const bool straight = a == Turn(b, 2);
        const EWay first = b == Turn(a, 1) ? a : b; // of an elbow, which leads from here to the next way
        Reaches.push_back(
            {Column, Row, straight, straight ? a % 2 : (first + 2) % 4, kvt::IndexOf(Stumps, cell.Log) != kvt::None});
        LastWay = from == a ? b : a;
        Column += (LastWay == Right) - (LastWay == Left);
        Row += (LastWay == Down) - (LastWay == Up);
    }
    AtWheel = Column == Side && Row == Side - 1;
}

Vec3 FlumeWater::SReach::GetPlace() const
{
    return PlaceOfCell(Column, Row);
}

Vec3 FlumeWater::GetEnd() const
{
    const float half = CellSize / 2;
    const Vec3 back{half * float((LastWay == Left) - (LastWay == Right)), 0,
                    half * float((LastWay == Down) - (LastWay == Up))};
    return PlaceOfCell(Column, Row) + back;
}
