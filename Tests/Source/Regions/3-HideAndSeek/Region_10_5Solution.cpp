#include "Benches/Solution.h"

namespace {

const Solution Whale(L"Back_10_Hog_reg_5.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_H10Patnashka_%.2d", {8, 11, 13, 5, 9, 6, 14, 15, 4, 12, 11, 13, 7, 10, 6, 9, 5, 6, 10, 11}, 0);
    hand.Wait(0.3f);
});

}
