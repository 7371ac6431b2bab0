#include "Benches/Solution.h"

namespace {

const Solution Ribs(L"Back_42_Hog_reg_6.xml", [](CHand& hand) {
    hand.Put(L"T_H42Shell02", {-20, 36});
    hand.Put(L"T_H42Shell03", {79, -11});
    hand.Put(L"T_H42Shell04", {-58, 24});
    hand.Put(L"T_H42Shell05", {58, 24});
    hand.Wait(0.1f);
});

}
