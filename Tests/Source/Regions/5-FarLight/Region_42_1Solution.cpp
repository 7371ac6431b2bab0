#include "Benches/Solution.h"

namespace {

const Solution Light(L"Back_42_Hog_reg_1.xml", [](CHand& hand) {
    hand.ClickEach(L"T_H42Key%.2d", {1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 3}, 0.1f);
    hand.Wait(0.3f);
});

}
