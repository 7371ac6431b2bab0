#include "Benches/Solution.h"

namespace {

// Three icings, one after another: twice the candles are blown out.
const Solution Candles(L"Back_102_reg_Svechi.xml", [](CHand& hand) {
    constexpr float icing = 3.3f;
    constexpr auto candle = L"T_KrugMG_%.2d";
    hand.ClickEach(candle, {1, 2, 3, 9, 7, 10, 3, 4, 5, 6, 7, 8, 1}, 0.05f);
    hand.Wait(icing);
    hand.ClickEach(candle, {5, 10, 7, 6, 5, 4, 3, 2, 9, 1, 8, 9, 3}, 0.05f);
    hand.Wait(icing);
    hand.ClickEach(candle, {1, 8, 7, 9, 1, 2, 3, 4, 10, 6, 5, 10, 3, 9, 8}, 0.05f);
});

}
