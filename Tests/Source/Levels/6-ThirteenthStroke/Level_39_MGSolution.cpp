#include "Benches/Solution.h"

namespace {

// From the wheel that turns outwards, and last the two that run above the others.
const Solution WheelByWheel(L"Back_39_MG.xml", [](CHand& hand) {
    constexpr std::pair<int, int> order[] = {{3, 11},  {13, 1},  {16, 5},  {19, 6},  {5, 7}, {2, 8}, {4, 9},
                                             {14, 13}, {17, 17}, {15, 18}, {18, 20}, {6, 4}, {7, 16}};
    for (const auto& [wheel, pin] : order)
    {
        hand.Drag(kvt::Format(L"TM_B39MG1_%d", wheel), kvt::Format(L"TM_B39MGKryg%d", pin));
    }
});

}
