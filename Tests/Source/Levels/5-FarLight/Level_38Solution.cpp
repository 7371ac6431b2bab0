#include "Benches/Solution.h"

namespace {

const Solution Atlas(L"Back_38.xml", [](CHand& hand) {
    hand.ClickEach(L"T_B38Tochka_%.2d", {6, 7, 5, 8, 9, 5, 6, 9, 2, 8, 3, 7, 4, 6, 1, 9}, 0.1f);
});

}
