#include "Benches/Solution.h"

namespace {

const Solution RoundTheRails(L"Back_9_reg_4.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_Knopka_%.2d", {1, 4, 2, 3, 1, 2}, 0);
    hand.Wait(0.3f);
});

}
