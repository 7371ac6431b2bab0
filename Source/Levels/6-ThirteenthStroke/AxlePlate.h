#pragma once

#include "Tavo/Core/Find.h"

#include <array>

// The rules of the clockwork. An axle fits a pin by the shape of its hole, and the pin's neighbours by its size; axles
// of one kind are interchangeable. Axles and places count from 0.
class AxlePlate
{
public:
    static constexpr int Count = 20;

    AxlePlate() { Axles.fill(kvt::None); }

    static bool HasWasher(int axle); // the two heaviest: it lifts them above their neighbours
    bool Accepts(int place, int axle) const;
    static bool HolesMatch(int place, int axle); // so it would go on, but its teeth may not fit
    void Put(int place, int axle) { Axles[place] = axle; }
    int TakeOut(int place);

    bool IsFree(int place) const { return Axles[place] == kvt::None; }
    bool IsFull() const;

private:
    std::array<int, Count> Axles; // of each place
};
