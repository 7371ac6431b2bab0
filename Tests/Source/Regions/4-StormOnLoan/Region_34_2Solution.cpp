#include "Benches/Solution.h"

namespace {

// The outer ring comes home first. Each turn back leaves one more of them where it stands.
const Solution WholeBee(L"Back_34_Hog_reg_2.xml", [](CHand& hand) {
    for (const float degrees : {262.f, -240.f, 98.f})
    {
        hand.Turn({50, 24}, L"T_Krug1", degrees);
    }
    hand.Wait(0.1f);
});

}
