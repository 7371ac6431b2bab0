#include "Benches/Solution.h"

namespace {

const Solution Scallop(L"Back_37_reg_4.xml", [](CHand& hand) {
    hand.ClickEach(L"T_Tochka%d", {3, 4, 5, 3, 2, 1, 8, 2, 5, 6, 7, 5, 8, 7}, 0.05f);
});

}
