#pragma once

#include "Tavo/Math/Math.h"

#include <array>
#include <utility>
#include <vector>

// The rules of the late parcel. Sixteen points stand on as many slots; a figure joins some of them with ribbons of
// three or four colours. Points, slots and figures count from 0, and every point is at home on the slot of its own
// number.
class RibbonFigure
{
public:
    static constexpr int PointCount = 16, FigureCount = 3;
    using Slots = std::array<kvtmath::Vec3, PointCount>;
    using Pair = std::pair<int, int>;

    enum EColour
    {
        Blue,
        Green,
        Pink,
        Yellow,
        ColourCount
    };
    struct SRibbon
    {
        EColour Colour;
        std::vector<Pair> Strips; // from point to point
        std::vector<int> Corners; // slots on which two of its strips must meet
    };

    RibbonFigure() = default;
    RibbonFigure(int number, const Slots& slots); // solved

    void Scramble();
    void Swap(int a, int b);

    int GetNumber() const { return Number; }
    bool IsLast() const { return Number == FigureCount - 1; }
    bool Uses(int point) const;
    const std::vector<SRibbon>& GetRibbons() const; // the lowest first
    const kvtmath::Vec3& GetPlace(int point) const { return Places[SlotOf[point]]; }

    bool IsRight(const SRibbon& ribbon) const;
    bool IsComplete() const;

private:
    bool HasItsLengths(const SRibbon& ribbon) const;
    bool HasItsCorners(const SRibbon& ribbon) const;

    int Number = 0;
    Slots Places;
    std::array<int, PointCount> SlotOf{};
};
