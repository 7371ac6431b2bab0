#include "Benches/Solution.h"

namespace {

const Solution Whale(L"Back_10_Hog_reg_5.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_H10Patnashka_%.2d", {15, 11, 12, 8, 7, 3, 4, 7, 8, 15, 11, 14, 10, 9, 5, 6, 2, 1, 6, 5, 13, 10},
                   0);
    hand.Wait(0.3f);
});

}
