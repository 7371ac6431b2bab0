#include "Benches/Solution.h"

namespace {

const Solution Weights(L"Back_38_Hog_reg_1.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_H38R1Tjanut_%.2d", {3, 2, 4, 1}, 0);
    hand.Wait(0.8f);
});

}
