#include "Benches/Solution.h"

namespace {

const Solution WeatherCupboard(L"Back_34_Hog_reg_5.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_KnopkaUp%d", {2, 4, 6, 8, 9}, 0.05f);
});

}
