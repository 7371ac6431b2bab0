#include "Benches/Solution.h"

namespace {

const Solution WholeBee(L"Back_34_Hog_reg_2.xml", [](CHand& hand) {
    hand.Turn({50, 24}, L"T_Krug1", -50);
    hand.Turn({108, 24}, L"T_Krug1", -130);
    hand.Turn({170, 24}, L"T_Krug1", 120);
    hand.Wait(0.1f);
});

}
