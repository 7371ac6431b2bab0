#include "Benches/Solution.h"

namespace {

const Solution SignalBoard(L"Back_25_reg_1.xml", [](CHand& hand) {
    hand.ClickEach(L"S_Knopka%d_T", {1, 3, 5, 7, 2, 4, 6, 8}, 0.1f);
    hand.Wait(0.3f);
});

}
