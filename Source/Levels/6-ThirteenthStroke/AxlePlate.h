#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Math.h"

#include <array>

// The rules of the clockwork. Each place takes the wheels of one size with one hole, and its neighbours' teeth just
// reach theirs. Wheels and places count from 0; behind the places come the three wheels that belong to the plate. The
// first of these drives all that it reaches.
class AxlePlate
{
public:
    static constexpr int Count = 20, FixedCount = 3, SpotCount = Count + FixedCount;
    using Spots = std::array<kvtmath::Vec3, SpotCount>;

    explicit AxlePlate(const Spots& spots = {});

    static bool Fits(int place, int axle);
    void Put(int place, int axle);
    int TakeOut(int place);

    bool IsFree(int place) const { return Axles[place] == kvt::None; }
    bool IsFull() const;
    int GetAxle(int place) const { return Axles[place]; }
    float GetTurn(int spot) const { return Turns[spot]; } // how fast, as the driver turns once; 0: it stands still

private:
    bool IsBare(int spot) const { return spot < Count && IsFree(spot); }
    void PassOnTheTurn();

    Spots Where;
    std::array<int, Count> Axles; // of each place
    std::array<float, SpotCount> Turns{};
};
