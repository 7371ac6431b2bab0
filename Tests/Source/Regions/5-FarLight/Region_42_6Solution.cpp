#include "Benches/Solution.h"

namespace {

const Solution Ribs(L"Back_42_Hog_reg_6.xml", [](CHand& hand) {
    hand.Put(L"T_H42Shell02", {-55, 50});
    hand.Put(L"T_H42Shell03", {120, -10});
    hand.Put(L"T_H42Shell04", {-50, -40});
    hand.Put(L"T_H42Shell05", {50, -30});
    hand.Wait(0.1f);
});

}
