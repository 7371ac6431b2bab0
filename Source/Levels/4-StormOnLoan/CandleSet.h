#pragma once

#include "Levels/4-StormOnLoan/DarkFloor.h"
#include "Tavo/Core/Find.h"

#include <array>
#include <vector>

// The rules of the candles in the loft: three of each size wait on their stand, and are set on the candlesticks of the
// floor, or are in her hand. All count from 0.
class CandleSet
{
public:
    static constexpr int Stands = 4, OfAStand = 3, Candles = Stands * OfAStand, Places = 16;

    CandleSet();
    explicit CandleSet(const std::array<kvtmath::Vec3, Places>& places);

    static int GetHome(int candle) { return candle / OfAStand; } // its stand
    static float GetRadius(int candle);                          // of its light

    const std::vector<int>& GetWaiting(int stand) const { return Waiting[size_t(stand)]; } // the last is taken first
    int GetSet(int place) const { return Set[size_t(place)]; }
    kvtmath::Vec3 GetPlace(int place) const { return Spots[size_t(place)]; }
    bool AreAllSet() const;
    DarkFloor GetFloor() const; // only candles on places count

    int TakeFromStand(int stand);
    int TakeFromPlace(int place);
    int SetOn(int place, int candle); // the candle that stood there and has gone home, or kvt::None
    void SendHome(int candle);
    void Solve();

private:
    std::array<std::vector<int>, Stands> Waiting;
    std::array<int, Places> Set;
    std::array<kvtmath::Vec3, Places> Spots{};
};
