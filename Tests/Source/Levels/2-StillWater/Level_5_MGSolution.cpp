#include "Benches/Solution.h"

namespace {

const Solution PansThenKnocker(L"Back_5_MG.xml", [](CHand& hand) {
    constexpr kvtmath::Vec3 grip{0, 0, 50}, pull{0, 0, -80};
    hand.MoveTo(hand.PivotOf(L"A_B5Magnet") + grip);
    hand.Press();
    for (const wchar_t* thing : {L"A_B5mgGarbage20", L"F_B5DvernoiMolotochek"})
    {
        hand.MoveTo(hand.PivotOf(thing) - pull + grip, 10);
        hand.Wait(0.8f); // it has to be pulled for a moment, and to fly up
    }
    hand.Release();
    hand.Click(L"F_B5DvernoiMolotochek");
});

}
