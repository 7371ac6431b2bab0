#include "Benches/Solution.h"

namespace {

const Solution Candles(L"Back_34_MG.xml", [](CHand& hand) {
    constexpr int Places[4][3] = {{6, 8, 13}, {1, 4, 14}, {2, 5, 16}, {7, 9, 15}}; // by stand
    for (int stand = 0; stand < 4; stand++)
    {
        for (const int place : Places[stand])
        {
            hand.Drag(kvt::Format(L"TM_Svecha_%.2d", stand + 1), kvt::Format(L"TM_Podjech_%.2d", place));
        }
    }
    hand.Wait(0.5f);
});

}
