#include "Benches/Solution.h"
#include "Levels/2-StillWater/Level_5_MG2.h"

#include <algorithm>

using kvtmath::Distance2D;
using kvtmath::Vec3;

namespace {

// Always after the nearest moth, with a hand that is quicker than any of them.
const Solution AfterTheNearest(L"Back_5_MG2.xml", [](CHand& hand) {
    constexpr float longest = 200; // seconds
    const auto& moths = dynamic_cast<CLevel_5_MG2&>(hand.Scene()).GetMoths();
    Vec3 net{0, 0, 100};
    const auto farness = [&net](const CLevel_5_MG2::SMoth& moth) {
        return std::pair(!moth.Alive, Distance2D(moth.GetPosition(), net));
    };
    hand.MoveTo(net);
    hand.Press();
    for (float time = 0; time < longest; time += hand.GetFrameTime())
    {
        const auto nearest = std::ranges::min_element(moths, {}, farness);
        if (!nearest->Alive)
        {
            break;
        }
        const Vec3 place = nearest->GetPosition();
        net = {place.x, 0, std::max(place.z, -120.f)};
        hand.MoveTo(net);
    }
    hand.Release();
});

}
