#include "Benches/Solution.h"

namespace {

const Solution SignOfTheLight(L"Back_29.xml", [](CHand& hand) {
    hand.Wait(1.1f); // the dots appear
    hand.ClickEach(L"TM_B29Toshki%d", {1, 2, 5, 7, 8, 9, 5, 8}, 0.4f);
});

}
