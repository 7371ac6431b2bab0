#include "Levels/6-ThirteenthStroke/AxlePlate.h"

#include <algorithm>
#include <limits>
#include <ranges>
#include <utility>
#include <vector>

using kvt::None;

namespace {

enum EHole
{
    Round,
    Square,
    Three
};
struct SKind
{
    float Radius; // to the middle of its teeth
    EHole Hole;

    bool operator==(const SKind&) const = default;
};
constexpr float Small = 25, Middle = 35, Large = 45, Huge = 60;

constexpr SKind Axle[AxlePlate::Count] = {{Small, Round},  {Middle, Round}, {Large, Three},   {Huge, Round},
                                          {Middle, Three}, {Huge, Three},   {Huge, Three},    {Small, Round},
                                          {Small, Round},  {Small, Square}, {Middle, Square}, {Small, Square},
                                          {Large, Square}, {Large, Three},  {Middle, Square}, {Small, Round},
                                          {Large, Square}, {Small, Three},  {Large, Round},   {Middle, Round}};
constexpr EHole Pin[AxlePlate::Count] = {Square, Square, Round, Three,  Round, Round, Three,  Round,  Round, Round,
                                         Three,  Square, Three, Square, Round, Three, Square, Square, Round, Three};

enum EStorey
{
    Lower = 1,
    Upper = 2
};
constexpr struct
{
    float Radius;
    int Storeys;
} Fixed[AxlePlate::FixedCount] = {{Large, Lower | Upper}, {Large, Upper}, {Middle, Lower}};

constexpr int Driver = AxlePlate::Count;
constexpr float Play = 3;     // units between teeth that still catch
constexpr float PinSize = 15; // from the teeth to the middle of a pin that they leave free

int GetStoreys(int spot)
{
    return spot >= AxlePlate::Count    ? Fixed[spot - AxlePlate::Count].Storeys
           : AxlePlate::IsRaised(spot) ? Upper
                                       : Lower;
}

}

AxlePlate::AxlePlate(const Spots& spots) : Where(spots)
{
    Axles.fill(None);
    PassOnTheTurn();
}

bool AxlePlate::IsRaised(int place)
{
    return place == 3 || place == 15;
}

bool AxlePlate::IsForRaised(int axle)
{
    return Axle[axle] == SKind{Huge, Three};
}

AxlePlate::EFit AxlePlate::Try(int place, int axle) const
{
    if (Pin[place] != Axle[axle].Hole)
    {
        return WrongHole;
    }
    EFit fit = NoPush;
    for (int other = 0; other < SpotCount; other++)
    {
        const float gap = GapBetween(place, Axle[axle].Radius, other);
        if (gap < -Play)
        {
            return NoRoom;
        }
        fit = gap < Play && Turns[other] != 0 ? Stays : fit;
    }
    return fit;
}

void AxlePlate::Put(int place, int axle)
{
    Axles[place] = axle;
    PassOnTheTurn();
}

int AxlePlate::TakeOut(int place)
{
    const int axle = std::exchange(Axles[place], None);
    PassOnTheTurn();
    return axle;
}

bool AxlePlate::IsFull() const
{
    return std::ranges::count(Axles, None) == 0;
}

float AxlePlate::RadiusAt(int spot) const
{
    return spot >= Count ? Fixed[spot - Count].Radius : IsFree(spot) ? 0 : Axle[Axles[spot]].Radius;
}

bool AxlePlate::HidesBarePin(int place) const
{
    const auto hides = [&](int pin) {
        return IsFree(pin) && kvtmath::Distance2D(Where[place], Where[pin]) < RadiusAt(place) + PinSize;
    };
    return IsRaised(place) && !IsFree(place) && std::ranges::any_of(std::views::iota(0, Count), hides);
}

// From the teeth of a wheel on this spot to those of the other's, if they can meet.
float AxlePlate::GapBetween(int spot, float radius, int other) const
{
    const bool meet = spot != other && RadiusAt(other) > 0 && (GetStoreys(spot) & GetStoreys(other));
    return meet ? kvtmath::Distance2D(Where[spot], Where[other]) - radius - RadiusAt(other)
                : std::numeric_limits<float>::max();
}

// From the driver on: neighbours turn against each other, the smaller the faster.
void AxlePlate::PassOnTheTurn()
{
    Turns = {};
    Turns[Driver] = 1;
    std::vector<int> reached{Driver};
    for (size_t i = 0; i < reached.size(); i++)
    {
        const int one = reached[i];
        for (int other = 0; other < SpotCount; other++)
        {
            if (Turns[other] == 0 && GapBetween(one, RadiusAt(one), other) < Play)
            {
                Turns[other] = -Turns[one] * RadiusAt(one) / RadiusAt(other);
                reached.push_back(other);
            }
        }
    }
}
