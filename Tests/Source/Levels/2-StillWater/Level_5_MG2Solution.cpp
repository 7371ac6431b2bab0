#include "Benches/Solution.h"
#include "Levels/2-StillWater/Level_5_MG2.h"

#include <algorithm>
#include <cmath>

namespace {

// A moth that is chased downwards gets below the net's reach, and stays there while the net is near. So she does not
// chase: she sweeps in quick circles along the ring to which all startled moths dart. Those that have grown tame she
// picks one by one.
const Solution QuickCircles(L"Back_5_MG2.xml", [](CHand& hand) {
    const auto& moths = dynamic_cast<CLevel_5_MG2&>(hand.Scene()).GetButterflies();
    hand.MoveTo({0, 100});
    hand.Press();
    constexpr float wildTime = 40, longest = 300; // seconds
    for (float time = 0; time < longest; time += hand.GetFrameTime())
    {
        const auto moth = std::ranges::find_if(moths, &CLevel_5_MG2::SButterfly::Alive);
        if (moth == moths.end())
        {
            break;
        }
        const kvtmath::Vec3 tame = moth->GetPosition();
        time < wildTime ? hand.MoveTo({250 * std::cos(2.7f * time), 250 * std::sin(2.7f * time)})
                        : hand.MoveTo({std::clamp(tame.x, -500.f, 500.f), std::clamp(tame.z, -120.f, 380.f)});
    }
    hand.Release();
});

}
