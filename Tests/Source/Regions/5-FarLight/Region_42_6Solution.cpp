#include "Benches/Solution.h"

namespace {

const Solution Ribs(L"Back_42_Hog_reg_6.xml", [](CHand& hand) {
    hand.Put(L"T_H42Shell02", {-40, 50});
    hand.Put(L"T_H42Shell03", {111, -38});
    hand.Put(L"T_H42Shell04", {-77, 5});
    hand.Put(L"T_H42Shell05", {77, 5});
    hand.Wait(0.1f);
});

}
