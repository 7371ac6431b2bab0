#include "Benches/Solution.h"

namespace {

const Solution RoundDoor(L"Back_38_MG.xml", [](CHand& hand) {
    hand.Turn({160, 70}, L"S_Circle_01", 225); // each the way on which it drags nothing along
    hand.Turn({110, 70}, L"S_Circle_01", -260);
    hand.Turn({225, 70}, L"S_Circle_01", 255);
    hand.Wait(0.6f);
});

}
