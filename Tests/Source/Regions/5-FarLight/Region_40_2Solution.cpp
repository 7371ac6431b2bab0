#include "Benches/Solution.h"

namespace {

const Solution Flame(L"Back_40_reg_2.xml", [](CHand& hand) {
    const kvtmath::Vec3 centre = hand.PivotOf(L"TM_B40Detal");
    hand.Turn(centre + kvtmath::Vec3{0, 0, 140}, centre, -90);
    hand.Turn(centre + kvtmath::Vec3{0, 0, 70}, centre, -33);
    hand.Wait(0.6f);
});

}
