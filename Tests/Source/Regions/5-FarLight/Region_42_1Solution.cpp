#include "Benches/Solution.h"

namespace {

const Solution Light(L"Back_42_Hog_reg_1.xml", [](CHand& hand) {
    for (const int disc : {3, 3, 1, 2, 2, 2})
    {
        hand.Click(hand.PivotOf(kvt::Format(L"T_H42Key%.2d", disc)) + kvtmath::Vec3{30, 0, 0});
        hand.Wait(0.1f);
    }
    hand.Wait(0.3f);
});

}
