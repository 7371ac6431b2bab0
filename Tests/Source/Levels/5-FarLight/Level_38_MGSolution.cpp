#include "Benches/Solution.h"

namespace {

const Solution RoundDoor(L"Back_38_MG.xml", [](CHand& hand) {
    hand.Turn({110, 70}, L"S_Circle_01", 675); // the inner ring gathers the others on its way
    hand.Wait(0.6f);
});

}
