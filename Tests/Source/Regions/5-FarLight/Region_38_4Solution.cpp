#include "Benches/Solution.h"

namespace {

const Solution Clock(L"Back_38_Hog_reg_4.xml", [](CHand& hand) {
    hand.Wait(1.2f); // the hands run down
    for (const auto& [grip, degrees] : {std::pair(L"T_H38Strelka1", 150.f), {L"T_H38Strelka2", 120.f}})
    {
        hand.Turn(grip, grip, degrees);
    }
    hand.Wait(0.6f);
});

}
