#include "Benches/Solution.h"

namespace {

const Solution EachTwice(L"Back_9_reg_1.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_Krutilka_%.2d", {1, 1, 2, 2, 3, 3}, 0.1f);
    hand.Wait(0.6f);
});

}
