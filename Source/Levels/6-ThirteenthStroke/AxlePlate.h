#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Math.h"

#include <array>

// The rules of the clockwork. A wheel stays on a pin that fits its hole, if there is room for it among the wheels that
// stand there, and if the teeth of one that turns reach it. Two pins lift their wheel a storey higher, where it runs
// over the others. Wheels of one kind are interchangeable. Wheels and places count from 0; behind the places come the
// three wheels that belong to the plate, the first of which drives all.
class AxlePlate
{
public:
    static constexpr int Count = 20, FixedCount = 3, SpotCount = Count + FixedCount;
    using Spots = std::array<kvtmath::Vec3, SpotCount>;

    enum EFit
    {
        Stays,
        WrongHole,
        NoRoom,
        NoPush
    };

    explicit AxlePlate(const Spots& spots = {});

    static bool IsRaised(int place);
    static bool IsForRaised(int axle); // it is drawn above all others
    EFit Try(int place, int axle) const;
    void Put(int place, int axle);
    int TakeOut(int place);

    bool IsFree(int place) const { return Axles[place] == kvt::None; }
    bool IsFull() const;
    bool HidesBarePin(int place) const; // its raised wheel does
    int GetAxle(int place) const { return Axles[place]; }
    float GetTurn(int spot) const { return Turns[spot]; } // how fast, as the driver turns once; 0: it stands still

private:
    float RadiusAt(int spot) const; // 0: the pin is bare
    float GapBetween(int spot, float radius, int other) const;
    void PassOnTheTurn();

    Spots Where;
    std::array<int, Count> Axles; // of each place
    std::array<float, SpotCount> Turns{};
};
