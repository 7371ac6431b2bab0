#include "Benches/Solution.h"

namespace {

const Solution Tea(L"Back_14_reg_1.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_B14Button0%d", {4, 5, 2, 1, 3}, 0.1f);
});

}
