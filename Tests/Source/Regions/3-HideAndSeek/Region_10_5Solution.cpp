#include "Benches/Solution.h"

namespace {

const Solution Whale(L"Back_10_Hog_reg_5.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_H10Patnashka_%.2d", {11, 14, 15, 10, 14, 11, 13, 15, 10, 14, 11, 10}, 0);
    hand.Wait(0.3f);
});

}
