#include "Benches/Solution.h"

namespace {

const Solution ThreeKnots(L"Back_36_MG.xml", [](CHand& hand) {
    const auto untie = [&](std::initializer_list<int> seals) {
        hand.ClickEach(L"T_TochkaFigur_%.2d", seals, 0.6f); // a seal is aimed at where it has come to rest
        hand.Wait(1.1f);
    };
    untie({4, 5, 4, 1, 3, 5, 1, 6});
    untie({4, 16, 15, 13, 1, 14});
    untie({9, 12, 2, 4, 7, 10});
});

}
