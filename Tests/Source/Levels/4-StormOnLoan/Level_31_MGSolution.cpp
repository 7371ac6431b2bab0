#include "Benches/Solution.h"

namespace {

// From one o'clock back to twelve; the inner ring then from six, and the outer one, which has been taken along, from
// two.
const Solution TheOneThatTakesAllAlongFirst(L"Back_31_MG.xml", [](CHand& hand) {
    const kvtmath::Vec3 flame{6, 0, 82};
    for (const auto& [radius, degrees] : {std::pair{148.f, 30.f}, {88.f, -180.f}, {208.f, 60.f}})
    {
        hand.Turn(flame + kvtmath::Vec3{radius, 0, 0}, flame, degrees);
    }
    hand.Wait(0.1f);
});

}
