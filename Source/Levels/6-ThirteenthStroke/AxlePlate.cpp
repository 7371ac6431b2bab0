#include "Levels/6-ThirteenthStroke/AxlePlate.h"

#include <algorithm>

using kvt::None;

namespace {

enum ESign
{
    Star,
    Fish,
    Leaf,
    Bell,
    Drop,
    Key,
    Heart,
    Anchor,
    Sun,
    Moon,
    Heron
};

constexpr ESign SignOfAxle[AxlePlate::Count] = {Star, Fish, Leaf,  Anchor, Sun, Bell, Bell,  Star, Star,  Drop,
                                                Key,  Drop, Heart, Leaf,   Key, Star, Heart, Moon, Heron, Fish};
constexpr ESign SignOfPlace[AxlePlate::Count] = {Heart, Key,  Star, Bell, Star, Heron, Sun,   Fish, Anchor, Fish,
                                                 Leaf,  Drop, Leaf, Drop, Star, Bell,  Heart, Key,  Star,   Moon};

}

bool AxlePlate::HasWasher(int axle)
{
    return SignOfAxle[axle] == Bell;
}

bool AxlePlate::Accepts(int place, int axle) const
{
    return IsFree(place) && SignOfPlace[place] == SignOfAxle[axle];
}

int AxlePlate::TakeOut(int place)
{
    return std::exchange(Axles[place], None);
}

bool AxlePlate::IsFull() const
{
    return std::ranges::count(Axles, None) == 0;
}
