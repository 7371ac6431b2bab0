#include "Benches/Solution.h"
#include "Levels/2-StillWater/Level_5_MG2.h"

#include <algorithm>
#include <cmath>

namespace {

// A moth that is chased downwards gets below the net's reach, and stays there while the net is near. So she does not
// chase: she sweeps in quick circles along the ring to which all startled moths dart.
const Solution QuickCircles(L"Back_5_MG2.xml", [](CHand& hand) {
    const auto& moths = dynamic_cast<CLevel_5_MG2&>(hand.Scene()).GetButterflies();
    hand.MoveTo({0, 100});
    hand.Press();
    for (float time = 0; time < 300 && std::ranges::any_of(moths, &CLevel_5_MG2::SButterfly::Alive);
         time += hand.GetFrameTime())
    {
        hand.MoveTo({250 * std::cos(2.7f * time), 250 * std::sin(2.7f * time)});
    }
    hand.Release();
});

}
