#include "Levels/4-StormOnLoan/CandleSet.h"

#include <algorithm>
#include <utility>

using kvt::None;

namespace {

constexpr float Radii[CandleSet::Stands] = {200, 150, 118, 82};
constexpr int SolvedPlaces[CandleSet::Candles] = {5, 12, 7, 0, 3, 13, 1, 4, 15, 6, 8, 14};

}

CandleSet::CandleSet()
{
    Set.fill(None);
    for (int candle = 0; candle < Candles; candle++)
    {
        SendHome(candle);
    }
}

CandleSet::CandleSet(const std::array<kvtmath::Vec3, Places>& places) : CandleSet()
{
    Spots = places;
}

float CandleSet::GetRadius(int candle)
{
    return Radii[GetHome(candle)];
}

bool CandleSet::AreAllSet() const
{
    return std::ranges::count(Set, None) == Places - Candles;
}

DarkFloor CandleSet::GetFloor() const
{
    DarkFloor floor;
    for (int place = 0; place < Places; place++)
    {
        if (const int candle = GetSet(place); candle != None)
        {
            floor.Light(GetPlace(place), GetRadius(candle));
        }
    }
    return floor;
}

int CandleSet::TakeFromStand(int stand)
{
    const int candle = Waiting[size_t(stand)].back();
    Waiting[size_t(stand)].pop_back();
    return candle;
}

int CandleSet::TakeFromPlace(int place)
{
    return std::exchange(Set[size_t(place)], None);
}

int CandleSet::SetOn(int place, int candle)
{
    const int former = std::exchange(Set[size_t(place)], candle);
    if (former != None)
    {
        SendHome(former);
    }
    return former;
}

void CandleSet::SendHome(int candle)
{
    Waiting[size_t(GetHome(candle))].push_back(candle);
}

void CandleSet::Solve()
{
    Waiting = {};
    Set.fill(None);
    for (int candle = 0; candle < Candles; candle++)
    {
        Set[size_t(SolvedPlaces[candle])] = candle;
    }
}
