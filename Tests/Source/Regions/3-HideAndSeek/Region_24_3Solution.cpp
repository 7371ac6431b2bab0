#include "Benches/Solution.h"

namespace {

// From nine dots each to one, two, seven and seven.
const Solution SpiceChest(L"Back_24_reg_3.xml", [](CHand& hand) {
    hand.Wait(0.2f);
    hand.ClickEach(L"TM_B24Krutilka_%d", {1, 1, 2, 2, 2, 4, 4, 4, 4, 4, 4, 4, 4, 3, 3, 3, 3, 3, 3, 3, 3}, 0.1f);
});

}
