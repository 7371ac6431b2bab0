#include "Benches/Solution.h"

namespace {

const Solution Keepers(L"Back_3_reg_3.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_B3R3Povernut_%.2d", {1, 1, 1, 2, 2, 3, 3, 3, 3, 3}, 0);
    hand.Wait(0.2f);
});

}
