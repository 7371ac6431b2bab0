#include "Benches/Solution.h"

namespace {

const Solution FourTurns(L"Back_29_Hog_reg_1.xml", [](CHand& hand) {
    for (const float degrees : {150.f, 90.f, 75.f, -124.f})
    {
        hand.Turn({0, 150}, {0, 0}, degrees);
    }
    hand.Wait(2.5f); // the key rolls to the gap
});

}
