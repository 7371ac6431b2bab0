#include "Benches/Solution.h"

namespace {

const Solution ShortestWay(L"Back_25_MG.xml", [](CHand& hand) {
    const kvtmath::Vec3 left{-60, 0, 0}, right{60, 0, 0}, up{0, 0, 60}, down{0, 0, -60};
    for (const kvtmath::Vec3& way : {left, up, left, down, right, up, left, up, left, up, left, up})
    {
        hand.DragBy(L"T_Place_72", way);
    }
    hand.Wait(0.6f);
});

}
