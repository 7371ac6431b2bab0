#include "Benches/Solution.h"

namespace {

const Solution LeftAndLower(L"Back_9_reg_4.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_Knopka_%.2d", {1, 2}, 0);
    hand.Wait(0.3f);
});

}
