#include "Benches/Solution.h"
#include "Levels/2-StillWater/Level_5_MG2.h"

#include <algorithm>
#include <limits>

using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

// From moth to moth, as slowly as the snail: they see a hasty net from afar.
const Solution SlowNet(L"Back_5_MG2.xml", [](CHand& hand) {
    constexpr float speed = 190, longest = 300; // units a second, and seconds
    const auto& moths = dynamic_cast<CLevel_5_MG2&>(hand.Scene()).GetButterflies();
    Vec3 net{0, 0, 100};
    const auto farness = [&net](const CLevel_5_MG2::SButterfly& moth) {
        return moth.Alive ? Distance2D(moth.GetPosition(), net) : std::numeric_limits<float>::max();
    };
    hand.MoveTo({net.x, net.z});
    hand.Press();
    for (float time = 0; time < longest; time += hand.GetFrameTime())
    {
        const auto nearest = std::ranges::min_element(moths, {}, farness);
        if (!nearest->Alive)
        {
            break;
        }
        const float part = speed * hand.GetFrameTime() / std::max(farness(*nearest), 1.f);
        net = kvtmath::Lerp(net, nearest->GetPosition(), std::min(part, 1.f));
        hand.MoveTo({net.x, std::max(net.z, -120.f)});
    }
    hand.Release();
});

}
