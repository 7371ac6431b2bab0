#include "Benches/Solution.h"

namespace {

const Solution ShortestWay(L"Back_4_MG.xml", [](CHand& hand) {
    hand.ClickEach(L"TM_Krutilka_%.2d", {13, 19, 12, 1, 20, 18, 14, 17, 11, 3, 9, 2, 10, 4}, 0.1f);
    hand.Wait(1.1f);
});

}
