#include "Benches/Solution.h"

#include "Levels/BaseBack.h"
#include "Tavo/Math/Angles.h"

#include <cmath>

using kvtmath::Degree;

namespace {

// The dials keep what was set at earlier visits, so she looks where the big hand stands.
const Solution TheSlip(L"Back_100_reg_Geksagon.xml", [](CHand& hand) {
    int dial = 0;
    for (const float clockwise : {30.f / 40, 88.f / 100, 8.f / 12, 23.f / 30, 0.f, 20.f / 60}) // of a full turn
    {
        hand.Click(kvt::Format(L"TT_Dial_%d", ++dial));
        const float angle = hand.Scene().GetStaticObject(L"S_StrelkaBig")->GetAngleAxisY();
        const kvtmath::Vec3 hub = hand.PivotOf(L"S_StrelkaBig");
        const float degrees = -360 * clockwise - angle / Degree;
        hand.Turn(hub + kvtmath::Vec3{-std::sin(angle), 0, std::cos(angle)} * 100, hub, std::remainder(degrees, 360.f));
    }
});

}
