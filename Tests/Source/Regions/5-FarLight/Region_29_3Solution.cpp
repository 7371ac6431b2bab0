#include "Benches/Solution.h"

namespace {

const Solution SevenSwaps(L"Back_29_Hog_reg_3.xml", [](CHand& hand) {
    for (const auto& [a, b] : {std::pair{1, 7}, {1, 2}, {1, 5}, {3, 6}, {3, 9}, {3, 8}, {3, 4}})
    {
        hand.ClickEach(L"T_Kniga_%.2d", {a, b}, 0.1f);
    }
    hand.Wait(1.6f);
});

}
