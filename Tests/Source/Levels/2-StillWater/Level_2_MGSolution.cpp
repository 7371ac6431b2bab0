#include "Benches/Solution.h"

namespace {

// Between each dancer's two studs, which is where her pivot is.
constexpr kvtmath::Vec3 Places[] = {{0, 0, 248},  {-120, 0, 200}, {-183, 0, 91}, {-173, 0, -11}, {-76, 0, -91},
                                    {75, 0, -95}, {171, 0, 13},   {172, 0, 137}, {109, 0, 218}};

const Solution RoundTheRing(L"Back_2_MG.xml", [](CHand& hand) {
    int dancer = 1;
    for (const kvtmath::Vec3& place : Places)
    {
        hand.Put(kvt::Format(L"T_Figurka%d", dancer++), place);
    }
    hand.Wait(0.3f);
});

}
