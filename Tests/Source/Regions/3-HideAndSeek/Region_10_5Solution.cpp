#include "Benches/Solution.h"

namespace {

const Solution Whale(L"Back_10_Hog_reg_5.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_H10Patnashka_%.2d", {10, 11, 12, 15, 14, 13, 9, 5, 8, 6, 7}, 0);
    hand.Wait(0.3f);
});

}
