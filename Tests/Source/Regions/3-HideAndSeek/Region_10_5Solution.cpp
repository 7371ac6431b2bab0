#include "Benches/Solution.h"

namespace {

const Solution Whale(L"Back_10_Hog_reg_5.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_H10Patnashka_%.2d", {12, 11, 10, 9, 6, 14, 9, 6, 5, 13, 6, 10, 11}, 0);
    hand.Wait(0.3f);
});

}
