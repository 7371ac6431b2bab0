#include "Levels/6-ThirteenthStroke/AxlePlate.h"

#include <algorithm>

using kvt::None;

namespace {

constexpr int Holes = 3;

enum EKind // its size, and the shape of its hole: all of them for each size
{
    SmallRound,
    SmallSquare,
    SmallThree,
    MiddleRound,
    MiddleSquare,
    MiddleThree,
    LargeRound,
    LargeSquare,
    LargeThree,
    HugeRound,
    HugeSquare,
    HugeThree
};

constexpr EKind KindOfAxle[AxlePlate::Count] = {SmallRound,   MiddleRound, LargeThree,  HugeRound,  MiddleThree,
                                                HugeThree,    HugeThree,   SmallRound,  SmallRound, SmallSquare,
                                                MiddleSquare, SmallSquare, LargeSquare, LargeThree, MiddleSquare,
                                                SmallRound,   LargeSquare, SmallThree,  LargeRound, MiddleRound};
constexpr EKind KindOfPlace[AxlePlate::Count] = {LargeSquare, MiddleSquare, SmallRound,   HugeThree,   SmallRound,
                                                 LargeRound,  MiddleThree,  MiddleRound,  HugeRound,   MiddleRound,
                                                 LargeThree,  SmallSquare,  LargeThree,   SmallSquare, SmallRound,
                                                 HugeThree,   LargeSquare,  MiddleSquare, SmallRound,  SmallThree};

}

bool AxlePlate::HasWasher(int axle)
{
    return KindOfAxle[axle] == HugeThree;
}

bool AxlePlate::Accepts(int place, int axle) const
{
    return IsFree(place) && KindOfPlace[place] == KindOfAxle[axle];
}

bool AxlePlate::HolesMatch(int place, int axle)
{
    return KindOfPlace[place] % Holes == KindOfAxle[axle] % Holes;
}

int AxlePlate::TakeOut(int place)
{
    return std::exchange(Axles[place], None);
}

bool AxlePlate::IsFull() const
{
    return std::ranges::count(Axles, None) == 0;
}
