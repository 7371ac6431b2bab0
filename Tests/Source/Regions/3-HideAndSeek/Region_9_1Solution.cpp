#include "Benches/Solution.h"

namespace {

const Solution PastTheSerpent(L"Back_9_reg_1.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_Krutilka_%.2d", {1, 1, 2, 2, 3, 3}, 0);
    hand.Wait(0.6f);
});

}
