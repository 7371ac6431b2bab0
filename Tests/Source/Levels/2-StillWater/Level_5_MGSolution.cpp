#include "Benches/Solution.h"

namespace {

const Solution OverTheKnocker(L"Back_5_MG.xml", [](CHand& hand) {
    const kvtmath::Vec3 above = hand.PivotOf(L"F_B5DvernoiMolotochek") + kvtmath::Vec3{0, 0, 80};
    hand.MoveTo(hand.PivotOf(L"A_B5Magnet") + kvtmath::Vec3{0, 0, 50});
    hand.Press();
    hand.MoveTo(above + kvtmath::Vec3{0, 0, 50}, 10);
    hand.Wait(1.5f);
    hand.Release();
    hand.Click(L"F_B5DvernoiMolotochek");
});

}
