#include "Benches/Solution.h"

namespace {

const Solution MoonAnchorBell(L"Back_22_reg_1.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_B22Simvoli%d", {1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3}, 0);
    hand.Wait(0.3f);
});

}
