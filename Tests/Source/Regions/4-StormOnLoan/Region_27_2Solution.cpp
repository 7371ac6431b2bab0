#include "Benches/Solution.h"

namespace {

const Solution BarometerWall(L"Back_27_reg_2.xml", [](CHand& hand) {
    hand.ClickEach(L"T_Kubik_%.2d", {4, 8, 28, 43}, 0.05f);
});

}
