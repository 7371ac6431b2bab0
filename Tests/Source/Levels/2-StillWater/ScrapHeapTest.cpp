#include "Levels/2-StillWater/ScrapHeap.h"

#include <gmock/gmock.h>

#include <algorithm>

using testing::ElementsAre;

namespace {

TEST(ScrapHeap, AThingComesFreeWhenAllThatLiesOnItIsGoneAndIsCoveredByWhatFallsThere)
{
    enum
    {
        Nails,
        Pan,
        Kettle,
        Clock
    };
    ScrapHeap heap;
    heap.Put(Nails, {0, 0, 0});
    heap.Put(Pan, {30, 0, -20});
    heap.Put(Kettle, {60, 0, -50}); // on the pan, beside the nails
    heap.Put(Clock, {200, 0, 0});
    const auto free = [&] {
        std::vector<int> things;
        std::ranges::copy_if(heap.GetFromBelow(), std::back_inserter(things), [&](int i) { return heap.LiesFree(i); });
        return things;
    };
    EXPECT_THAT(free(), ElementsAre(Kettle, Clock));
    heap.Lift(Kettle);
    EXPECT_THAT(free(), ElementsAre(Pan, Clock));
    heap.Lift(Pan);
    EXPECT_THAT(free(), ElementsAre(Nails, Clock));
    EXPECT_FALSE(heap.LiesFree(Pan)) << "It hangs on the magnet";
    heap.Put(Kettle, {-20, 0, 10});
    EXPECT_THAT(free(), ElementsAre(Clock, Kettle));
    EXPECT_THAT(heap.GetFromBelow(), ElementsAre(Nails, Clock, Kettle));
}

TEST(ScrapHeap, WhatFallsLandsOnTheSlope)
{
    EXPECT_EQ(ScrapHeap::GetLanding({0, 0, 90}, -150), (kvtmath::Vec3{0, 0, -150}));
    EXPECT_LT(ScrapHeap::GetLanding({360, 0, 90}, -60).z, -150) << "The heap is low there";
    EXPECT_LE(ScrapHeap::GetLanding({450, 0, 90}, -60).x, 400) << "The mast stands there";
}

}
