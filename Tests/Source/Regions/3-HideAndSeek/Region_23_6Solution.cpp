#include "Benches/Solution.h"

namespace {

// Each position of a feather has a mesh of its own. In this order none lies under another.
const Solution Homesick(L"Back_23_reg_6.xml", [](CHand& hand) {
    for (const wchar_t* mesh : {L"TM_B23Pero3_2", L"TM_B23Pero3", L"TM_B23Pero1_1", L"TM_B23Pero2_2"})
    {
        hand.Click(mesh);
        hand.Wait(0.15f);
    }
});

}
