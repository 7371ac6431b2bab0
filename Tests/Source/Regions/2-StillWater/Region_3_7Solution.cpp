#include "Benches/Solution.h"

namespace {

const Solution OneTwoThreeFour(L"Back_3_Hog_reg_7.xml", [](CHand& hand) {
    hand.ClickEach(L"B_Button%d_T", {3, 4, 2, 1}, 0);
    hand.Wait(0.3f);
});

}
