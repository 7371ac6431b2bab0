#include "Benches/Solution.h"

namespace {

const Solution Ribbon(L"Back_101_reg_SupNabor.xml", [](CHand& hand) { hand.Click(L"B_B101CloseBook_T"); });

}
