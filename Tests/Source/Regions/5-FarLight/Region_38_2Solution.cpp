#include "Benches/Solution.h"

namespace {

const Solution Whereabouts(L"Back_38_reg_2.xml", [](CHand& hand) {
    hand.Drag(L"T_Fishka1", {-215, -80});
    hand.Drag(L"T_Fishka2", {-325, -150});
    hand.Drag(L"T_Fishka3", {80, -50});
    hand.Wait(0.35f);
});

}
