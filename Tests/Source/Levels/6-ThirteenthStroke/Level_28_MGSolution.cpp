#include "Benches/Solution.h"

namespace {

const Solution CardByCard(L"Back_28_MG.xml", [](CHand& hand) {
    const kvtmath::Vec3 slots[] = {{-60, 0, -30}, {150, 0, 30}, {-180, 0, 30}, {60, 0, 30}}; // of the cards' pivots
    for (int card = 1; const kvtmath::Vec3& slot : slots)
    {
        hand.Put(L"T_B28Key0" + std::to_wstring(card++), slot);
    }
    hand.Wait(0.6f);
});

}
