#include "Levels/6-ThirteenthStroke/AxlePlate.h"

#include <algorithm>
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

constexpr SKind KindOfAxle[AxlePlate::Count] = {{Small, Round},  {Middle, Round}, {Large, Three},   {Huge, Round},
                                                {Middle, Three}, {Huge, Three},   {Huge, Three},    {Small, Round},
                                                {Small, Round},  {Small, Square}, {Middle, Square}, {Small, Square},
                                                {Large, Square}, {Large, Three},  {Middle, Square}, {Small, Round},
                                                {Large, Square}, {Small, Three},  {Large, Round},   {Middle, Round}};
constexpr SKind KindOfPlace[AxlePlate::Count] = {{Large, Square}, {Middle, Square}, {Small, Round},  {Huge, Three},
                                                 {Small, Round},  {Large, Round},   {Middle, Three}, {Middle, Round},
                                                 {Huge, Round},   {Middle, Round},  {Large, Three},  {Small, Square},
                                                 {Large, Three},  {Small, Square},  {Small, Round},  {Huge, Three},
                                                 {Large, Square}, {Middle, Square}, {Small, Round},  {Small, Three}};
constexpr float FixedRadius[AxlePlate::FixedCount] = {Large, Middle, Small};

constexpr int Driver = AxlePlate::Count;
constexpr float Play = 3; // units between teeth that still catch

float RadiusAt(int spot)
{
    return spot < AxlePlate::Count ? KindOfPlace[spot].Radius : FixedRadius[spot - AxlePlate::Count];
}

}

AxlePlate::AxlePlate(const Spots& spots) : Where(spots)
{
    Axles.fill(None);
    PassOnTheTurn();
}

bool AxlePlate::Fits(int place, int axle)
{
    return KindOfPlace[place] == KindOfAxle[axle];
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
            const float reach = RadiusAt(one) + RadiusAt(other) + Play;
            if (Turns[other] == 0 && !IsBare(other) && kvtmath::Distance2D(Where[one], Where[other]) < reach)
            {
                Turns[other] = -Turns[one] * RadiusAt(one) / RadiusAt(other);
                reached.push_back(other);
            }
        }
    }
}
