#include "Benches/Solution.h"
#include "Levels/2-StillWater/Level_5_MG2.h"

#include <algorithm>
#include <limits>

using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

// Those that fly about are followed from moth to moth, as slowly as the snail: they see a hasty net from afar.
void FollowEach(CHand& hand, const MothSwarm& swarm)
{
    constexpr float speed = 190, longest = 100; // units a second, and seconds
    constexpr float none = std::numeric_limits<float>::max();
    Vec3 net{0, 0, 100};
    const auto farness = [&net](const MothSwarm::SMoth& moth) {
        return moth.Alive && !moth.IsPerched() ? Distance2D(moth.GetPosition(), net) : none;
    };
    hand.MoveTo({net.x, net.z});
    hand.Press();
    for (float time = 0; time < longest; time += hand.GetFrameTime())
    {
        const auto nearest = std::ranges::min_element(swarm.GetMoths(), {}, farness);
        if (farness(*nearest) == none)
        {
            break;
        }
        const float part = speed * hand.GetFrameTime() / std::max(farness(*nearest), 1.f);
        net = kvtmath::Lerp(net, nearest->GetPosition(), std::min(part, 1.f));
        hand.MoveTo({net.x, std::max(net.z, -120.f)});
    }
    hand.Release();
}

const Solution ThreeFlocks(L"Back_5_MG2.xml", [](CHand& hand) {
    constexpr int longest = 200;
    const CHand::SSpot sock(-154, 280), gull(-302, -164);
    const MothSwarm& swarm = dynamic_cast<CLevel_5_MG2&>(hand.Scene()).GetSwarm();
    for (int round = 0; round < longest && swarm.CountLeft() > 0; round++)
    {
        hand.Click(gull);
        FollowEach(hand, swarm);
        if (swarm.CountLeft(MothSwarm::OfWool) > 0)
        {
            hand.MoveTo(sock);
            hand.Press();
            hand.Wait(0.6f);
            hand.Release();
            hand.Click(sock);
        }
    }
});

}
