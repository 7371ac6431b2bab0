#include "Benches/Solution.h"

namespace {

const Solution DownTheColumn(L"Back_15_MG.xml", [](CHand& hand) {
    hand.ClickEach(L"T_Krug%d", {8, 9, 22, 33, 48}, 0);
});

}
