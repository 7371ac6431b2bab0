#pragma once

#include <array>
#include <optional>
#include <vector>

// The rules of Hettie's balance. An empty cup weighs nothing and a full one its number; a cup can be filled when the
// other pan is heavier than its own by just that number. Loads count from 0: first the cups, then the two weights.
class PowderBalance
{
public:
    static constexpr int Cups = 5, Loads = 7, Pans = 2, Left = 0, Right = 1;
    static constexpr std::array<int, Loads> Numbers{7, 6, 5, 4, 2, 3, 8};

    struct SPour
    {
        int Cup, Pan;
    };

    bool Place(int load, int pan); // false: a second empty cup is refused
    void Take(int load);           // off its pan
    void EmptyPans() { Sides = {}; }
    void Fill(int cup) { Filled[size_t(cup)] = true; }

    const std::vector<int>& GetLoads(int pan) const { return Sides[size_t(pan)]; } // the last lies on top
    bool IsOnPan(int load) const;
    bool IsEmptyCup(int load) const { return load < Cups && !Filled[size_t(load)]; }
    bool AreAllFilled() const;
    int GetLean() const;                   // 1: the left pan is the heavier, -1: the right one, 0: neither
    std::optional<SPour> FindPour() const; // the cup that can be filled now

private:
    int GetWeight(int pan) const;
    bool HoldsEmptyCup() const;

    std::array<std::vector<int>, Pans> Sides;
    std::array<bool, Cups> Filled{};
};
