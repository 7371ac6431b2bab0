#include "Benches/Solution.h"

namespace {

const Solution AllSeven(L"Back_23_MG.xml", [](CHand& hand) {
    hand.ClickEach(L"T_GribiSobiraem%d", {1, 2, 3, 4, 5, 6, 7}, 0.1f);
    hand.Wait(1.1f);
});

}
