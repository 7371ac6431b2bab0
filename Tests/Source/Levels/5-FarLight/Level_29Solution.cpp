#include "Benches/Solution.h"

namespace {

const Solution SignOfTheLight(L"Back_29.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_B29Toshki%d", {2, 1, 4, 2, 5, 7, 8, 9, 5, 2}, 0);
    hand.Wait(0.4f);
});

}
