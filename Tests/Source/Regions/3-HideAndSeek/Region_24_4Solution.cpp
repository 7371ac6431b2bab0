#include "Benches/Solution.h"

namespace {

const Solution Pantry(L"Back_24_Hog_reg_4.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_Najat_%.2d", {1, 5, 6, 7}, 0.1f);
});

}
