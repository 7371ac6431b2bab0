#include "Benches/Solution.h"

namespace {

// From seven, one and nine o'clock back to twelve.
const Solution ThreeTurns(L"Back_31_MG.xml", [](CHand& hand) {
    const kvtmath::Vec3 flame{6, 0, 82};
    for (const auto& [radius, degrees] : {std::pair{88.f, -150.f}, {148.f, 30.f}, {208.f, -90.f}})
    {
        hand.Turn(flame + kvtmath::Vec3{radius, 0, 0}, flame, degrees);
    }
    hand.Wait(0.1f);
});

}
