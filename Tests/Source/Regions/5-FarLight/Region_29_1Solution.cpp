#include "Benches/Solution.h"

namespace {

const Solution ThreeTurns(L"Back_29_Hog_reg_1.xml", [](CHand& hand) {
    for (const float degrees : {-66.f, 24.f, -126.f})
    {
        hand.Turn({0, 150}, {0, 0}, degrees);
        hand.Wait(2.2f);
    }
});

}
