#include "Benches/Solution.h"

namespace {

const Solution WheelByWheel(L"Back_39_MG.xml", [](CHand& hand) {
    constexpr int pins[] = {15, 8, 11, 9, 7, 4, 16, 19, 3, 14, 2, 12, 1, 13, 18, 5, 17, 20, 6, 10}; // of each wheel
    for (int wheel = 1; const int pin : pins)
    {
        hand.Drag(kvt::Format(L"TM_B39MG1_%d", wheel++), kvt::Format(L"TM_B39MGKryg%d", pin));
    }
});

}
