#include "Benches/Solution.h"

namespace {

const Solution Candles(L"Back_102_reg_Svechi.xml", [](CHand& hand) {
    hand.ClickEach(L"T_KrugMG_%.2d", {1, 2, 3, 9, 7, 10, 3, 4, 5, 6, 7, 8, 1}, 0.05f);
});

}
