#include "Benches/Solution.h"

namespace {

const Solution WordLock(L"Back_2_reg_1.xml", [](CHand& hand) {
    hand.Wait(0.2f); // the script lets her in a moment after the start
    hand.ClickEach(L"S_B2Bukva_%i", {1, 2, 3, 4, 5, 6}, 0);
    hand.Wait(0.5f); // the last one is still gliding
});

}
